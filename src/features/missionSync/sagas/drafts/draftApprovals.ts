import { call, put, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { postMissionApprovalRequest, putMissionApprovalCancel, putMissionApprovalSubmit } from '@/api/missionPlanning';
import { updateApprovalSubmittedDraftToMissionResult } from '@/features/missions/actions/approvals';
import type { DisplayableMission } from '@/features/missions/types';
import type { SubmitMissionApprovalCommand } from '@/features/planMission/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import { fetchMissionById } from '../merge/fetchMissionById';

export function* fetchApprovals(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  yield* put(updateApprovalSubmittedDraftToMissionResult(mission));
  return mission;
}

/** Sends a change and then fetches the mission again, because the reply itself tells nothing. */
function* change(
  missionId: number,
  send: (headers: RequestHeaders) => Promise<unknown>,
): SagaGenerator<DisplayableMission> {
  yield* callPlatform((headers) => send(headers));
  return yield* call(fetchApprovals, missionId);
}

export const requestDraftApproval = (missionId: number) =>
  change(missionId, (headers) => postMissionApprovalRequest({ missionId }, headers));

export const submitDraftApproval = (approvalId: number, missionId: number, command: SubmitMissionApprovalCommand) =>
  change(missionId, (headers) => putMissionApprovalSubmit(approvalId, command, headers));

export const cancelDraftApproval = (approvalId: number, missionId: number) =>
  change(missionId, (headers) => putMissionApprovalCancel(approvalId, headers));
