import { recordReducer } from '@/core/recordReducer';
import * as actions from '../actions/approvals';
import type { MissionResult } from '../types';

/** Stores what the crew has accepted. An acceptance starts no upload of its own, but is sent with the next one. */
export const reduceApprovals = recordReducer<MissionResult>((on) => {
  on([actions.acceptApprovalConditions], (result, { approvalId, acceptTime }) => {
    for (const condition of result.approvalConditions ?? []) {
      if (condition.id !== approvalId) continue;
      condition.approvalConditionsAccepted = true;
      condition.acceptApproval = { acceptTime, missionApprovalId: approvalId };
    }
  });
  on([actions.updateApprovalConditionsOnly], (result, { approvalId, flag }) => {
    for (const condition of result.approvalConditions ?? []) {
      if (condition.id === approvalId) condition.isApprovalConditionsViewOnly = flag;
    }
  });
  on([actions.updateMissionResultApprovalConditions], (result, { approvalConditions }) => {
    result.approvalConditions = approvalConditions;
  });
  on([actions.acceptAirspaceAuthorisationApproval], (result, { missionId, airspaceAuthorisationId, acceptTime }) => {
    result.airspaceAuthorisationApproval = {
      ...result.airspaceAuthorisationApproval,
      airspaceAuthorisationAccepted: true,
      acceptAirspaceAuthorisation: { acceptTime, airspaceAuthorisationId, missionId },
    };
  });
  on([actions.updateAirspaceAuthorisationApproval], (result, { flag }) => {
    result.airspaceAuthorisationApproval = { ...result.airspaceAuthorisationApproval, isApprovalViewOnly: flag };
  });
});
