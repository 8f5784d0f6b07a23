import { createAction } from '@reduxjs/toolkit';
import type { MissionNotam } from '@/features/notams/types';
import type { Organisation, SelectedOrganisation } from '@/features/organisations/types';
import type { BatterySet } from '@/features/planMission/types';
import type { DisplayableMission, MissionId, MissionStatus, MissionStatusFilter } from '../types';

export const selectMission = createAction('select_mission', (missionId: MissionId | null) => ({
  payload: { missionId },
}));
/** With `replace` the details take the place of the present screen. */
export const showMissionDetails = createAction(
  'show_mission',
  (missionId: MissionId, orgId: number, replace: boolean = false) => ({ payload: { missionId, orgId, replace } }),
);
export const navToMissionList = createAction('nav_to_mission_list', (status: MissionStatus) => ({
  payload: { status },
}));
export const switchToStandardMission = createAction('switch_to_standard_mission');
export const switchToInstantMission = createAction('switch_to_instant_mission');
export const switchToMissionList = createAction('switch_to_mission_list');

export type ChangeOrganisationPayload = {
  newOrgId: SelectedOrganisation;
  prevOrgId: SelectedOrganisation;
  chosenByPilot?: boolean;
  fallbackOrganisationId?: number;
};

const changedOrganisation = (
  newOrgId: number | null,
  prevOrgId: SelectedOrganisation,
  chosenByPilot: boolean = false,
): { payload: ChangeOrganisationPayload } => ({
  payload: { newOrgId, prevOrgId: prevOrgId === 'INVALID' ? null : prevOrgId, chosenByPilot },
});

export const changeOrganisation = createAction('change_organisation', changedOrganisation);
export const pilotChangesOrganisation = createAction(
  'change_organisation',
  (newOrgId: number, prevOrgId: SelectedOrganisation) => changedOrganisation(newOrgId, prevOrgId, true),
);
/** Used when the user no longer has access to the selected organisation. The user may switch to the fallback. */
export const invalidOrganisation = createAction(
  'change_organisation',
  (
    fallbackOrganisationId: number | undefined,
    prevOrgId: SelectedOrganisation,
  ): { payload: ChangeOrganisationPayload } => ({
    payload: { newOrgId: 'INVALID', prevOrgId, fallbackOrganisationId },
  }),
);

export const changeStatusFilter = createAction('change_status_filter', (status: MissionStatusFilter) => ({
  payload: { status },
}));

// `manual` is true if the user has asked for the refresh.
export const refreshMissions = createAction('refresh_missions', (manual: boolean = false) => ({ payload: { manual } }));
/** With `onlyIfPending` the refresh may be skipped if the last one succeeded and nothing waits to be sent. */
export const refreshMissionList = createAction('refresh_mission_list', (onlyIfPending: boolean = false) => ({
  payload: { onlyIfPending },
}));
export const updatePullRefreshStatus = createAction(
  'update_pull_refresh_status',
  (pullRefreshStatus: boolean, manual: boolean = false) => ({ payload: { pullRefreshStatus, manual } }),
);
export const missionListFetched = createAction('mission_list_fetched', (fetchedAt: string) => ({
  payload: { fetchedAt },
}));
export const missionsUpdateFailed = createAction('missions_refresh_failed');
/** `keptIds` names missions that the list lacks and whose records stay as they are. */
export const updateMissions = createAction(
  'missions_changed',
  (missionList: DisplayableMission[], deviceIdentifier: string, keptIds: MissionId[] = []) => ({
    payload: { missionList, deviceIdentifier, keptIds },
  }),
);
export const updateOrganisations = createAction(
  'organisations_changed',
  (organisationList: Organisation[], deviceIdentifier: string, manual: boolean = false) => ({
    payload: { organisationList, deviceIdentifier, manual },
  }),
);
export const clearUpOrganisationList = createAction('clear_up_organisation_list', () => ({ payload: {} }));

export const updateSingleMission = createAction('update_single_mission', (mission: DisplayableMission) => ({
  payload: { mission },
}));
/** `mission` replaces the list record stored under `missionId`, and may have another id. */
export const updateMissionByMissionId = createAction(
  'update_mission_by_mission_id',
  (missionId: MissionId, mission: DisplayableMission) => ({ payload: { missionId, mission } }),
);
/** Marks an instant mission that has ended on this device, until the server's record replaces the one in the list. */
export const markMissionAwaitingSync = createAction('mark_mission_awaiting_sync', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const deleteMissionByMissionId = createAction('delete_mission_by_mission_id', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const retrySyncMission = createAction('retry_sync_mission', (missionId: MissionId) => ({
  payload: { missionId },
}));

/** `code` is the location indicator to search for; without one the mission's found NOTAMs are cleared. */
export const fetchMissionAdditionalNotams = createAction(
  'fetch_mission_additional_notams',
  (missionId: MissionId, code?: string) => ({ payload: { missionId, code } }),
);
export const updateAdditionalDataMissionNotams = createAction(
  'update_additional_data_mission_notams',
  (missionId: MissionId, notams: MissionNotam[]) => ({ payload: { missionId, notams } }),
);
export const updateAdditionalDataMissionBatterySets = createAction(
  'update_additional_data_mission_battery_sets',
  (missionId: MissionId, batterySets: BatterySet[]) => ({ payload: { missionId, batterySets } }),
);
export const addAdditionalDataMissionException = createAction(
  'add_additional_data_mission_exception',
  (missionId: MissionId, error: string, timestamp: string) => ({ payload: { missionId, error, timestamp } }),
);

export const updateShouldCloneMissions = createAction(
  'update_should_clone_missions',
  (shouldCloneMissions: boolean) => ({ payload: { shouldCloneMissions } }),
);
export const updateIsForInstantMission = createAction('update_is_for_instant_mission', (value?: boolean | null) => ({
  payload: { value },
}));
