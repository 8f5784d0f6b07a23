import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BaseButton } from '@/components/buttons/BaseButton';
import { ItemButton } from '@/components/buttons/ItemButton';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { initCurrentInFieldMaintenanceTasks } from '../../actions';
import { listComponentTypes } from '../../rules/schematic';
import { getCurrentInFieldMaintenanceCraft, getCurrentInFieldMaintenanceSchematic } from '../../selectors';
import { CHOICE_COLORS, THEME_COLOR } from './look';
import { RpaPicker } from './RpaPicker';

type Props = { typeName?: string; onChooseType: (name: string) => void; onDefect: () => void };

/** Asks which RPA the maintenance is about, and which type of component. */
export const RpaIssue = ({ typeName, onChooseType, onDefect }: Props) => {
  const dispatch = useDispatch();
  const craft = useSelector(getCurrentInFieldMaintenanceCraft);
  const schematic = useSelector(getCurrentInFieldMaintenanceSchematic);
  const types = listComponentTypes(schematic);

  const choose = (name: string) => {
    onChooseType(name);
    dispatch(initCurrentInFieldMaintenanceTasks(schematic.components));
  };

  return (
    <>
      <RpaPicker />
      {!craft && <BlankIndications message="RPA needs to be selected" style={styles.reminder} />}
      {craft && types.length === 0 && <Text style={styles.none}>No components setup for this RPA</Text>}
      {craft &&
        types.map(({ name, icon }) => (
          <BaseButton
            key={name}
            {...CHOICE_COLORS}
            name={name}
            icon={icon}
            iconColor={THEME_COLOR}
            fulfilledIconColor={THEME_COLOR}
            fulfilled={name === typeName}
            onPress={() => choose(name)}
          />
        ))}
      {craft && (
        <ItemButton
          name="Defect (RPA Unserviceable)"
          type="FontAwesome5"
          initialIcon="exclamation"
          backgroundColor={appColors.unserviceableRed}
          fontStyle={commonFonts.textMediumDp14Black}
          onPress={onDefect}
          style={styles.defect}
        />
      )}
    </>
  );
};

const styles = StyleSheet.create({
  reminder: { marginVertical: moderateScale(20) },
  none: { ...commonFonts.textRegularDp16Gray2, marginVertical: moderateScale(20), textAlign: 'center' },
  defect: { marginTop: 'auto' },
});
