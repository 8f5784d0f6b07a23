import { createAction } from '@reduxjs/toolkit';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import type { MissionApprovalsRequireResubmit, NewMissionDetails, NewMissionLocation } from '../types';

// ---- on the device

export const initiateSaveDraftToMissionResult = createAction(
  'initiate_save_draft_to_mission_result',
  (withSync?: boolean) => ({ payload: { withSync } }),
);
/**
 * With `shouldStayInMissionPlanning` the form stays open while the draft is sent. `navigateFn` is called at the end,
 * with the server's new id if there is one, and `onSaveError` with a message if the save fails.
 */
export const saveDraftToMissionResult = createAction(
  'save_draft_to_mission_result',
  (
    newMissionDetails: NewMissionDetails,
    newMissionLocation: NewMissionLocation,
    jurisdiction: string | undefined,
    ruleset: string | undefined,
    noLoading = false,
    shouldStayInMissionPlanning = false,
    navigateFn?: (missionId?: number) => void,
    isSavingMission = false,
    onSaveError?: (message: string) => void,
  ) => ({
    payload: {
      newMissionDetails,
      newMissionLocation,
      jurisdiction,
      ruleset,
      noLoading,
      shouldStayInMissionPlanning,
      navigateFn,
      isSavingMission,
      onSaveError,
    },
  }),
);
const ofPlan = (
  newMissionDetails: NewMissionDetails,
  newMissionLocation: NewMissionLocation,
  jurisdiction: string | undefined,
  ruleset: string | undefined,
) => ({ payload: { newMissionDetails, newMissionLocation, jurisdiction, ruleset } });
/** Also closes the open plan. */
export const saveDraftToMissionResultWithoutSync = createAction('save_draft_to_mission_result_without_sync', ofPlan);
/** Only stores the plan. The saga that dispatches this sends it. */
export const storePlanInMissionResult = createAction('store_plan_in_mission_result', ofPlan);

// ---- on the server

export const createNewMission = createAction(
  'create_new_mission',
  (startMission: boolean, missionWorkflowVersionId?: number | null, isIncomplete?: boolean) => ({
    payload: { startMission, missionWorkflowVersionId, isIncomplete },
  }),
);
/** A draft stays open. Any other mission closes the plan. */
export const createNewMissionSuccess = createAction(
  'create_new_mission_success',
  (
    mission: DisplayableMission | null,
    isDraft: boolean,
    resetLocationDirty?: boolean,
    removeUnsavedMissionId?: boolean,
  ) => ({ payload: { mission, isDraft, resetLocationDirty, removeUnsavedMissionId } }),
);
export const createNewMissionFailed = createAction('create_new_mission_failed', (errorMessage: string) => ({
  payload: { errorMessage },
}));
export const setFromCreateNewMission = createAction('set_from_create_new_mission', (fromCreateNewMission: boolean) => ({
  payload: { fromCreateNewMission },
}));
export const newMissionDraft = createAction('new_mission_draft');
/** Sends the open plan, as it is when the mission's turn comes. */
export const updatePlanningMission = createAction(
  'update_planning_mission',
  (missionId: MissionId, startMission?: boolean, workflowVersionId?: number | null) => ({
    payload: { missionId, startMission, workflowVersionId },
  }),
);
export const quickUpdatePlanningMission = createAction(
  'quick_update_planning_mission',
  (missionId: MissionId, missionDetails?: NewMissionDetails) => ({ payload: { missionId, missionDetails } }),
);
export const quickUpdatePlanningMissionLocation = createAction(
  'quick_update_planning_mission_location',
  (missionId: MissionId, location?: NewMissionLocation) => ({ payload: { missionId, location } }),
);
export const updateDraftMissionWorkflow = createAction(
  'update_draft_mission_workflow',
  (startMission: boolean, missionId?: MissionId | null, workflowVersionId?: number | null) => ({
    payload: { startMission, missionId, workflowVersionId },
  }),
);
export const updateDraftMissionWorkflowStatus = createAction(
  'update_draft_mission_workflow_status',
  (value: boolean) => ({ payload: { value } }),
);
export const updateDraftMissionFlyingStatus = createAction('update_draft_mission_flying_status', (value: boolean) => ({
  payload: { value },
}));
export const refreshMissionInMissionPlanning = createAction(
  'refresh_mission_in_mission_planning',
  (missionId?: MissionId | null) => ({ payload: { missionId } }),
);
export const updateSyncingInMissionPlanning = createAction(
  'update_syncing_in_mission_planning',
  (syncing: boolean) => ({ payload: { syncing } }),
);

// ---- approvals

/** Null if no approval waits to be submitted again. */
export const updateMissionApprovalsRequireResubmit = createAction(
  'update_mission_approvals_require_resubmit',
  (missionApprovalsRequireResubmit: MissionApprovalsRequireResubmit | null) => ({
    payload: { missionApprovalsRequireResubmit },
  }),
);
export const initiateMissionApprovalsResubmit = createAction('initiate_mission_approvals_resubmit');
export const cancelMissionApprovalsResubmit = createAction('cancel_mission_approvals_resubmit');

// ---- removal

/** Deletes the draft on the server or cancels the mission. */
export const removeDraftMission = createAction(
  'remove_draft_mission',
  (isDelete: boolean, missionId: MissionId | null, unsavedMissionId: string | null) => ({
    payload: { isDelete, missionId, unsavedMissionId },
  }),
);
export const updateRemoveDraftStatus = createAction('update_remove_draft_status', (value: boolean) => ({
  payload: { value },
}));
export const deleteAndNavigateBack = createAction(
  'delete_and_navigate_back',
  (missionId: MissionId | null, unsavedMissionId: string | null) => ({ payload: { missionId, unsavedMissionId } }),
);
export const deleteDraftByUnsavedMissionId = createAction(
  'delete_draft_by_unsaved_mission_id',
  (unsavedMissionId: string) => ({ payload: { unsavedMissionId } }),
);
export const deleteDraftByMissionId = createAction('delete_draft_by_mission_id', (missionId: MissionId) => ({
  payload: { missionId },
}));
