import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getOrgDetailsLoading, getSelectedOrgPlanMissionStatus } from '@/features/asyncState/selectors';
import { changeStatusFilter, updateIsForInstantMission } from '@/features/missions/actions/list';
import {
  getCanSwitchToMissionListAndInstantMission,
  getOrgSettings,
  getSelectedOrg,
  getSelectedOrgAddMissionPermission,
  getSelectedOrgIsPilotRole,
  getStatusFilter,
} from '@/features/missions/selectors/list';
import type { MissionStatusFilter } from '@/features/missions/types';
import {
  clearMissionPlanningError,
  fetchMissionPlanningDetailsForOrg,
} from '@/features/planMission/actions/organisation';
import { getAddMissionEligibility } from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import { isMissionPlanningAvailable } from '../../rules/planningAvailability';
import { getHasMissionInProgress } from '../../selectors/rows';

type Props = {
  /** No mission can be planned. The "Missions" tab still works, as missions can be flown without a connection. */
  disabled: boolean;
  isLandscape: boolean;
  onNewMissionPress: () => void;
};

type Explanation = { title: string; body: string; canRetry?: boolean };

const mayFlyInstantMissionsOnly = (state: RootState): boolean =>
  getCanSwitchToMissionListAndInstantMission(state) && getOrgSettings(state)?.instantMissionWorkflowValid === true;

/** The tabs of the mission list. The button between them plans a new mission or explains why that is not possible. */
export const PlanMissionButton = ({ disabled, isLandscape, onNewMissionPress }: Props) => {
  const dispatch = useDispatch();
  const [explanation, setExplanation] = useState<Explanation>();
  const selectedOrg = useSelector(getSelectedOrg);
  const statusFilter = useSelector(getStatusFilter);
  const orgId = typeof selectedOrg === 'number' ? selectedOrg : null;
  const planning = useSelector(getSelectedOrgPlanMissionStatus);
  // The first fetch, for all organisations at once, sets no status until it ends.
  const isFirstFetch = useSelector(getOrgDetailsLoading) && planning.status === 'idle';
  const availability = isMissionPlanningAvailable(
    orgId,
    useSelector(getAddMissionEligibility),
    useSelector(getSelectedOrgAddMissionPermission),
    useSelector(getSelectedOrgIsPilotRole),
    useSelector(getHasMissionInProgress),
    useSelector(mayFlyInstantMissionsOnly),
    isFirstFetch ? { ...planning, status: 'loading' } : planning,
  );

  const onPlanPress = () => {
    if (availability.redirect) dispatch(updateIsForInstantMission(true));
    else if (!availability.value) setExplanation(availability);
    else if (orgId) onNewMissionPress();
    else
      setExplanation({
        title: 'Select Organisation',
        body: 'You need to select an organisation to add a new mission',
      });
  };

  const retry = () => {
    if (orgId === null) return;
    dispatch(clearMissionPlanningError(orgId));
    dispatch(fetchMissionPlanningDetailsForOrg(orgId));
  };

  const renderTab = (name: string, filter: MissionStatusFilter) => {
    const isSelected = filter === statusFilter;
    const isDisabled = disabled && filter === 'DRAFT';
    return (
      <TouchableOpacity
        accessibilityRole="tab"
        aria-selected={isSelected}
        disabled={isDisabled}
        onPress={() => dispatch(changeStatusFilter(filter))}
        style={[
          styles.tab,
          { width: isLandscape ? '45%' : '35%' },
          filter === 'DRAFT' ? styles.beforeCentre : styles.afterCentre,
          isSelected && styles.selectedTab,
          isDisabled && styles.dimmed,
        ]}
      >
        <Text style={isSelected ? styles.selectedLabel : commonFonts.textBoldDp14Black}>{name}</Text>
      </TouchableOpacity>
    );
  };

  return (
    <View style={styles.bar}>
      <View role="tablist" style={styles.tabs}>
        {renderTab('Drafts', 'DRAFT')}
        {renderTab('Missions', 'NON_DRAFT')}
      </View>
      <View style={styles.centre}>
        <TouchableOpacity
          testID="plan-mission-button"
          accessibilityRole="button"
          accessibilityLabel="Plan a mission"
          disabled={disabled}
          onPress={onPlanPress}
          style={styles.plan}
        >
          <View style={(disabled || !availability.value) && styles.dimmed}>
            <IconBase type="plus" size={moderateScale(40)} color={appColors.black} />
          </View>
        </TouchableOpacity>
      </View>
      <ConnectedAdvancedModal
        isVisible={explanation !== undefined}
        themeColor={appColors.brandPrimaryDarker}
        header={explanation?.title}
        body={explanation?.body}
        hideLeftButton={!explanation?.canRetry}
        leftButtonText="Retry"
        onLeftButtonPress={retry}
        rightButtonText="OK"
        onCloseModal={() => setExplanation(undefined)}
      />
    </View>
  );
};

const CIRCLE = moderateScale(80);

const styles = StyleSheet.create({
  bar: { width: '100%', height: moderateScale(90), justifyContent: 'center' },
  tabs: { flexDirection: 'row', justifyContent: 'center' },
  tab: {
    ...elevationShadowStyle(2),
    height: Math.max(moderateScale(40), 44),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  // The round button covers the inner ends of the two tabs.
  beforeCentre: { paddingRight: CIRCLE / 2 },
  afterCentre: { paddingLeft: CIRCLE / 2 },
  selectedTab: { backgroundColor: appColors.draftsTabBlue },
  selectedLabel: { ...commonFonts.textRegularDp14Black, color: getTextColorOnFill(appColors.draftsTabBlue) },
  dimmed: { opacity: DISABLED_OPACITY },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  plan: {
    ...elevationShadowStyle(3),
    width: CIRCLE,
    height: CIRCLE,
    borderRadius: CIRCLE / 2,
    borderWidth: moderateScale(5),
    borderColor: appColors.missionList.newMissionButtonDividerColor,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
});
