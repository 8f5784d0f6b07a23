import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { IconButton } from '@/components/buttons/IconButton';
import { PresetDialog } from '@/components/modals/PresetDialog';
import { commonFonts } from '@/components/styles/fonts';
import { DistanceUnit, HeightUnit } from '@/core/constants/units';
import { formatOrgDistance, formatOrgHeight } from '@/core/orgUnits';
import { moderateScale } from '@/core/sizes';
import { readWholeNumber } from '@/core/typedNumbers';
import {
  navToAirspaceView,
  updateAirspaceCheckSettingMaxHeight,
  updateAirspaceCheckSettingRadius,
} from '@/features/airspace/actions';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { updateIsForInstantMission } from '@/features/missions/actions/list';
import {
  refreshInstantMissionAirspaceCheck,
  updateInstantMissionAirspaceCheckSettingMaxHeight,
  updateInstantMissionAirspaceCheckSettingRadius,
} from '../../actions';
import { hasNoRules } from '../../rules/checkResults';
import { getInstantMissionAirspaceCheckParameters, getInstantMissionAirspaceCheckResult } from '../../selectors';
import { DialogIcon, OutlinedButton } from '../parts';
import { getIsRunning } from '../selectors';
import { GAP, shared, THEME } from '../styles';

// The check takes feet and metres, whatever units the organisation prefers.
const HEIGHT = {
  caption: 'Height',
  unset: 'Set Max Height',
  header: 'Set Max Height',
  customLabel: 'Custom height in feet',
  format: (feet: number) => formatOrgHeight(feet, HeightUnit.FEET),
  presets: [250, 400].map((value) => ({ title: `${value} ft`, value })),
  actions: [updateAirspaceCheckSettingMaxHeight, updateInstantMissionAirspaceCheckSettingMaxHeight],
};
const RADIUS = {
  caption: 'Radius',
  unset: 'Set Operation Radius',
  header: 'Set Flight Radius',
  customLabel: 'Custom radius in metres',
  format: (metres: number) => formatOrgDistance(metres, DistanceUnit.METRE),
  presets: [30, 50, 200, 500].map((value) => ({ title: `${value}m`, value })),
  actions: [updateAirspaceCheckSettingRadius, updateInstantMissionAirspaceCheckSettingRadius],
};

type Props = { setting: typeof HEIGHT | typeof RADIUS; current: number | undefined };

const SettingDialog = ({ setting, current, onClose }: Props & { onClose: () => void }) => {
  const dispatch = useDispatch();
  const [chosen, setChosen] = useState(0); // 0: nothing yet
  const apply = () => {
    if (!chosen) return;
    for (const action of setting.actions) dispatch(action(chosen));
    dispatch(refreshInstantMissionAirspaceCheck());
  };
  return (
    <PresetDialog
      header={setting.header}
      icon={<DialogIcon name="pen" />}
      presets={setting.presets}
      chosen={chosen || current}
      color={THEME}
      onChoose={setChosen}
      custom={{
        accessibilityLabel: setting.customLabel,
        read: readWholeNumber,
        value: chosen || null,
        onChange: (value) => setChosen(value ?? 0),
      }}
      onOk={apply}
      onClose={onClose}
    />
  );
};

const Condition = ({ setting, current }: Props) => {
  const [isOpen, setIsOpen] = useState(false);
  const title = current ? setting.format(current) : setting.unset;
  return (
    <View style={styles.condition}>
      <Text style={commonFonts.textMediumDp14Black}>{setting.caption}</Text>
      <OutlinedButton
        title={title}
        accessibilityLabel={`${setting.caption}, ${title}`}
        onPress={() => setIsOpen(true)}
      />
      {isOpen && <SettingDialog setting={setting} current={current} onClose={() => setIsOpen(false)} />}
    </View>
  );
};

export const InstantMissionAirspaceSetupSection = () => {
  const dispatch = useDispatch();
  const result = useSelector(getInstantMissionAirspaceCheckResult);
  const parameters = useSelector(getInstantMissionAirspaceCheckParameters);
  const isLoading = useSelector(getAirspaceCheckLoading);
  const isRunning = useSelector(getIsRunning);
  if (hasNoRules(result) || isLoading || !parameters || isRunning) return null;

  const openMap = () => {
    dispatch(updateIsForInstantMission(true));
    dispatch(navToAirspaceView());
  };
  return (
    <View style={[shared.row, styles.section]}>
      <Condition setting={HEIGHT} current={parameters.maximumHeight} />
      <Condition setting={RADIUS} current={parameters.radius} />
      <IconButton
        type="FontAwesome6"
        name="map"
        accessibilityLabel="Airspace map"
        iconSize={moderateScale(27)}
        backgroundColor={THEME}
        onPress={openMap}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  section: { alignItems: 'flex-end' },
  condition: { flex: 1, gap: GAP / 2 },
});
