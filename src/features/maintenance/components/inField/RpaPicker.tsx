import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { IconButton } from '@/components/buttons/IconButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCurrentMissionCrafts } from '@/features/missions/selectors/currentMission';
import { getCurrentMissionResultsServiceabilitySignoff } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { Craft } from '@/features/planMission/types';
import { changeInFieldMaintenanceActivity } from '../../actions';
import { isUnserviceableCraft } from '../../rules/serviceability';
import { getCurrentInFieldMaintenanceCraft } from '../../selectors';
import { ResourceCategory } from '../../types';
import { THEME_COLOR } from './look';

const Nickname = ({ craft }: { craft?: Craft }) => {
  const signoffs = useSelector(getCurrentMissionResultsServiceabilitySignoff);
  return (
    <Text style={[styles.name, isUnserviceableCraft(signoffs, craft?.id) && styles.unserviceable]}>
      {craft ? craft.nickname : 'Select RPA'}
    </Text>
  );
};

export const RpaPicker = () => {
  const dispatch = useDispatch();
  const { height } = useWindow();
  const missionId = useSelector(getCurrentMissionId);
  const crafts = useSelector(getCurrentMissionCrafts);
  const chosen = useSelector(getCurrentInFieldMaintenanceCraft);
  const [isOpen, setOpen] = useState(false);

  const toggle = () => setOpen(!isOpen);
  const pick = ({ id }: Craft) => {
    setOpen(false);
    if (missionId !== null) dispatch(changeInFieldMaintenanceActivity(missionId, id, ResourceCategory.CRAFT));
  };

  return (
    <View style={styles.picker}>
      {/* The whole bar can be pressed, which is easier with gloves. Screen readers use the button inside it. */}
      <TouchableOpacity
        accessible={false}
        focusable={false}
        disabled={!crafts?.length}
        onPress={toggle}
        style={styles.row}
      >
        <Nickname craft={chosen} />
        <IconButton
          type="Feather"
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          accessibilityLabel={isOpen ? 'Hide the RPAs' : 'Show the RPAs'}
          backgroundColor={THEME_COLOR}
          disabled={!crafts?.length}
          onPress={toggle}
        />
      </TouchableOpacity>
      {isOpen && (
        <ScrollView nestedScrollEnabled style={{ maxHeight: height * 0.4 }}>
          {crafts?.map((craft) => (
            <TouchableOpacity
              key={craft.id}
              accessibilityRole="button"
              aria-selected={craft === chosen}
              onPress={() => pick(craft)}
              style={[styles.row, styles.entry]}
            >
              <Nickname craft={craft} />
            </TouchableOpacity>
          ))}
        </ScrollView>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  picker: { borderRadius: moderateScale(10), backgroundColor: appColors.defaultSelectorBackgroundColor },
  row: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8), padding: moderateScale(10) },
  entry: { minHeight: moderateScale(52), borderTopWidth: 1, borderTopColor: appColors.gray5 },
  name: { ...commonFonts.textMediumDp16Black, flex: 1 },
  unserviceable: { color: appColors.unserviceableRed },
});
