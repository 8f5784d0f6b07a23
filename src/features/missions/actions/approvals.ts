import { createAction } from '@reduxjs/toolkit';
import type { ApprovalCondition, DisplayableMission, MissionId } from '../types';

export const acceptApprovalConditions = createAction(
  'accept_approval_conditions',
  (missionId: MissionId, approvalId: number, acceptTime: string) => ({
    payload: { missionId, approvalId, acceptTime },
  }),
);
/** `flag` says whether the approval's conditions are shown read-only. */
export const updateApprovalConditionsOnly = createAction(
  'update_approval_conditions_only',
  (missionId: MissionId, approvalId: number, flag: boolean) => ({ payload: { missionId, approvalId, flag } }),
);
export const updateMissionResultApprovalConditions = createAction(
  'update_mission_result_approval_conditions',
  (missionId: MissionId, approvalConditions: ApprovalCondition[]) => ({ payload: { missionId, approvalConditions } }),
);
export const acceptAirspaceAuthorisationApproval = createAction(
  'accept_airspace_authorisation_approval',
  (missionId: MissionId, airspaceAuthorisationId: number, acceptTime: string) => ({
    payload: { missionId, airspaceAuthorisationId, acceptTime },
  }),
);
/** `flag` says whether the authorisation is shown read-only. */
export const updateAirspaceAuthorisationApproval = createAction(
  'update_airspace_authorisation_approval',
  (missionId: MissionId, flag: boolean) => ({ payload: { missionId, flag } }),
);
/** `mission` is the server's record after an approval was requested, submitted or cancelled. */
export const updateApprovalSubmittedDraftToMissionResult = createAction(
  'update_approval_submitted_draft_to_mission_result',
  (mission: DisplayableMission) => ({ payload: { mission } }),
);
