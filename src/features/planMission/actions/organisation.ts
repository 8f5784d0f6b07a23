import { createAction } from '@reduxjs/toolkit';
import { orderSyncSteps } from '@/core/constants/planningSync';
import type { NormalizedError } from '@/core/errors';
import type { PlanMissionOrgStatus } from '@/features/asyncState/types';
import type { OrgSyncReason } from '@/features/organisations/types';
import type { MissionPlanningDetails } from '../types';

export const fetchMissionPlanningDetails = createAction('fetch_mission_planning_details', (manual = false) => ({
  payload: { manual },
}));
export const fetchMissionPlanningDetailsForOrg = createAction(
  'fetch_mission_planning_details_for_org',
  (orgId: number) => ({ payload: { orgId } }),
);
export const syncCurrentOrg = createAction(
  'planMission/sync_current_org',
  (orgId: number | null | undefined, reason: OrgSyncReason) => ({ payload: { orgId, reason } }),
);
export const syncCurrentOrgDone = createAction(
  'planMission/sync_current_org_done',
  (orgId: number | null | undefined, synced: boolean) => ({ payload: { orgId, synced } }),
);
export const getMissionPlanningDetailsSuccess = createAction(
  'get_mission_planning_details_success',
  (missionPlanningDetails: MissionPlanningDetails[]) => ({ payload: { missionPlanningDetails } }),
);
export const getMissionPlanningDetailsFailed = createAction(
  'get_mission_planning_details_failed',
  (error: NormalizedError) => ({ payload: { error } }),
);
export const mergeMissionPlanningDetailsForOrgs = createAction(
  'merge_mission_planning_details_for_orgs',
  (orgIds: number[], missionPlanningDetails: MissionPlanningDetails[]) => ({
    payload: { orgIds, missionPlanningDetails },
  }),
);

/** `steps` are those that failed. */
export const setMissionPlanningOrgStatus = createAction(
  'set_mission_planning_org_status',
  (
    orgId: number,
    status: Exclude<PlanMissionOrgStatus['status'], 'idle'>,
    error: NormalizedError | null = null,
    steps: string | readonly string[] | null = null,
    lastSyncedAt: string | null = null,
    failedWhileOffline = false,
  ) => {
    const failedSteps = orderSyncSteps(typeof steps === 'string' ? [steps] : steps);
    const failedStep = failedSteps[0] ?? null;
    return { payload: { orgId, status, error, failedStep, failedSteps, failedWhileOffline, lastSyncedAt } };
  },
);
export const setMissionPlanningOrgStatuses = createAction(
  'set_mission_planning_org_statuses',
  (actions: ReturnType<typeof setMissionPlanningOrgStatus>[]) => ({
    payload: { statuses: actions.map(({ payload }) => payload) },
  }),
);
/** Without `orgId` it clears the status of the planning requests. */
export const clearMissionPlanningError = createAction('clear_mission_planning_error', (orgId?: number) => ({
  payload: { orgId },
}));
export const updateMissionPlanningLoading = createAction(
  'update_mission_planning_loading',
  (missionPlanningLoading: boolean) => ({ payload: { missionPlanningLoading } }),
);
export const updateMissionPlanningError = createAction(
  'update_mission_planning_error',
  (missionPlanningError: string | null) => ({ payload: { missionPlanningError } }),
);
