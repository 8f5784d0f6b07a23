import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { MissionSubStep } from '@/features/missionWorkflow/types';
import type { Authority } from '@/features/planMission/types';
import type { AnalyticsClient } from '@/platform/analytics/types';

export const loadCurrentMissionData = createAction('load_current_mission_data', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const fetchBatterySets = createAction('fetch_battery_sets', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const updateAuthorities = createAction('update_authorities', (authorityList: Authority[]) => ({
  payload: { authorityList },
}));

/** `currentDuration` is in whole seconds. Without it, the stored duration stays. */
export const toggleEditSortieDurationScreen = createAction(
  'toggle_details_expandable_screen',
  (durationScreenVisable: boolean, currentDuration?: number) => ({
    payload: { durationScreenVisable, currentDuration },
  }),
);
export const toggleEditSortieDurationExpandable = createAction(
  'toggle_details_expandable',
  (durationExpandableCollapsed: boolean) => ({ payload: { durationExpandableCollapsed } }),
);
export const toggleModal = createAction('toggle_sortie_setup');
export const toggleEditDurationModal = createAction('toggle_edit_duration_modal');
export const setIsAddNewSortie = createAction('is_add_new_sortie', (isAddNewSortie: boolean) => ({
  payload: { isAddNewSortie },
}));
export const updateBatterySearchVisibility = createAction(
  'update_battery_search_visibility',
  (isBatterySearchVisible: boolean) => ({ payload: { isBatterySearchVisible } }),
);

export const updateServiceabilityInputText = createAction('update_serviceability_input_text', (inputText: string) => ({
  payload: { inputText },
}));
export const saveServiceabilityInputText = createAction('save_serviceability_input_text');

/** `status` is true while a fetch of the mission's NOTAMs runs. */
export const updateMissionNotamsLoadingStatus = createAction(
  'update_mission_notams_loading_status',
  (status: boolean, errorCode?: string) => ({ payload: { status, errorCode } }),
);

const stepEnded = (
  missionId: MissionId | undefined,
  step: MissionSubStep,
  endTime: string,
  mixpanel?: AnalyticsClient,
) => ({
  payload: { missionId, step, endTime },
  meta: { mixpanel },
});

export const reportMissionStepsAnalytics = createAction('report_mission_steps_analytics', stepEnded);
export const updateMissionStepsAnalytics = createAction('update_mission_steps_analytics', stepEnded);
