import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { switchToInstantMission, switchToStandardMission } from '@/features/missions/actions/list';
import {
  getIsForInstantMission,
  getPermissionCanPlanStandardAndInstantMission,
  getSelectedOrgDetail,
} from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';

const getOffersBoth = (state: RootState) => {
  const settings = getSelectedOrgDetail(state)?.settings;
  return (
    typeof settings?.instantMissionWorkflowId === 'number' &&
    settings.instantMissionWorkflowValid &&
    getPermissionCanPlanStandardAndInstantMission(state)
  );
};

/** One side of the switch. A press on the selected side does nothing, since switching starts a new plan. */
const Choice = ({ title, isSelected, onSwitch }: { title: string; isSelected: boolean; onSwitch: () => void }) => (
  <TouchableOpacity
    accessibilityRole="tab"
    aria-selected={isSelected}
    onPress={() => !isSelected && onSwitch()}
    style={[styles.choice, isSelected && styles.selected]}
  >
    <Text style={[isSelected ? commonFonts.textBoldDp16White : commonFonts.textRegularDp16Black, styles.title]}>
      {title}
    </Text>
  </TouchableOpacity>
);

export const MissionTypeSelection = ({ customSectionStyle }: { customSectionStyle?: StyleProp<ViewStyle> }) => {
  const dispatch = useDispatch();
  const isInstant = useSelector(getIsForInstantMission);
  if (!useSelector(getOffersBoth)) return null;
  return (
    <View style={[styles.section, isInstant && styles.instant, customSectionStyle]}>
      <View accessibilityRole="tablist" style={styles.bar}>
        <Choice title="Standard Mission" isSelected={!isInstant} onSwitch={() => dispatch(switchToStandardMission())} />
        <Choice title="Instant Mission" isSelected={isInstant} onSwitch={() => dispatch(switchToInstantMission())} />
      </View>
    </View>
  );
};

const HEIGHT = moderateScale(44);

const styles = StyleSheet.create({
  section: { alignItems: 'center', padding: moderateScale(10), backgroundColor: appColors.screenBackgroundColor },
  instant: { backgroundColor: appColors.gray6 },
  bar: {
    flexDirection: 'row',
    width: '100%',
    maxWidth: moderateScale(420),
    padding: moderateScale(3),
    borderRadius: HEIGHT,
    backgroundColor: appColors.white,
  },
  choice: { flex: 1, minHeight: HEIGHT, borderRadius: HEIGHT, justifyContent: 'center' },
  selected: { backgroundColor: appColors.brandPrimaryDarker },
  title: { textAlign: 'center' },
});
