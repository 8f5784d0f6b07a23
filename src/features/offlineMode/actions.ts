import { createAction } from '@reduxjs/toolkit';
import type { DisplayableMission, MissionId, MissionResult } from '@/features/missions/types';
import type { OfflineMissionCandidate, OfflineModeStatus, WorkflowRequiredDocumentation } from './types';

export const clearUpOfflineModeData = createAction('clear_up_offline_line_mode_data', () => ({ payload: {} }));
export const updateOfflineModeStatus = createAction(
  'update_offline_mode_status',
  (organisationId: number, status: OfflineModeStatus, lastSyncedTime?: string) => ({
    payload: { organisationId, status, lastSyncedTime },
  }),
);
export const prepareSelectedOrgOfflineModeData = createAction(
  'prepare_selected_org_offline_mode_data',
  (offlineOrgId: number) => ({ payload: { offlineOrgId } }),
);
export const updateWorkflowDocumentations = createAction(
  'update_workflow_documentations',
  (organisationId: number, workflowDocumentations: WorkflowRequiredDocumentation[]) => ({
    payload: { organisationId, workflowDocumentations },
  }),
);

/** Stores the documentation of an offline draft under its mission id or, without one, its unsaved id. */
export const updateSelectedOfflineMissionWorkflowId = createAction(
  'update_selected_offline_mission_workflow_id',
  (
    workflowRequiredDocumentation: WorkflowRequiredDocumentation,
    offlineMissionId: MissionId,
    rpaTypeIdList: number[],
  ) => ({
    payload: { workflowRequiredDocumentation, offlineMissionId, rpaTypeIdList },
  }),
);
/** `completed`: its planning is done and it is ready to fly. */
export const updateOfflineMission = createAction(
  'update_offline_mission',
  (offlineMission: DisplayableMission & { unsavedMissionId: string }, completed: boolean = false) => ({
    payload: { offlineMission, completed },
  }),
);
export const updateOfflineMissionResult = createAction(
  'update_offline_mission_result',
  (offlineMissionResult: MissionResult) => ({ payload: { offlineMissionResult } }),
);
export const updateOfflineMissionDraft = createAction(
  'update_offline_mission_draft',
  (organisationId: number, offlineMissionDraft: OfflineMissionCandidate) => ({
    payload: { organisationId, offlineMissionDraft },
  }),
);

/** Moves the mission's records in every slice from the unsaved id to the server's. Sagas use `moveToServerId`. */
export const updatePostedOfflineMissionCandidate = createAction(
  'update_posted_offline_mission_candidate',
  (unsavedMissionId: string, postedOfflineMission: DisplayableMission, deviceIdentifier: string) => ({
    payload: { unsavedMissionId, postedOfflineMission, deviceIdentifier },
  }),
);
export const postNewOfflineMissionFail = createAction(
  'post_new_offline_mission_fail',
  (offlineMissionCandidate: OfflineMissionCandidate) => ({ payload: { offlineMissionCandidate } }),
);
export const removeSyncedOfflineMission = createAction(
  'remove_synced_offline_mission',
  (missionId: number, orgId: number) => ({ payload: { missionId, orgId } }),
);

export const OfflineModeActions = {
  CLEAR_UP_OFFLINE_LINE_MODE_DATA: clearUpOfflineModeData.type,
  UPDATE_OFFLINE_MODE_STATUS: updateOfflineModeStatus.type,
  UPDATE_SELECTED_OFFLINE_MISSION_WORKFLOW_ID: updateSelectedOfflineMissionWorkflowId.type,
  UPDATE_WORKFLOW_DOCUMENTATIONS: updateWorkflowDocumentations.type,
  UPDATE_OFFLINE_MISSION: updateOfflineMission.type,
  UPDATE_OFFLINE_MISSION_RESULT: updateOfflineMissionResult.type,
  UPDATE_OFFLINE_MISSION_DRAFT: updateOfflineMissionDraft.type,
  UPDATE_POSTED_OFFLINE_MISSION_CANDIDATE: updatePostedOfflineMissionCandidate.type,
  REMOVE_SYNCED_OFFLINE_MISSION: removeSyncedOfflineMission.type,
  PREPARE_SELECTED_ORG_OFFLINE_MODE_DATA: prepareSelectedOrgOfflineModeData.type,
  POST_NEW_OFFINE_MISSION_FAIL: postNewOfflineMissionFail.type,
} as const;
