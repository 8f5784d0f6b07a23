import { difference, pick } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startPlanMissionResubmitLoading, stopPlanMissionResubmitLoading } from '@/features/asyncState/actions';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import type { FormResponse } from '@/features/documentation/types';
import { rekeyPresubmitResponses } from '@/features/missionSync/sagas/drafts/answers';
import { fetchApprovals, submitDraftApproval } from '@/features/missionSync/sagas/drafts/draftApprovals';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { writeState } from '@/features/missionSync/sagas/writeState';
import type { Approval } from '@/features/missions/types';
import { refreshAfterPlanning } from '@/features/organisations/rules/refreshAfterPlanning';
import { backToMissionList } from '@/navigation/service/navigation';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { alerts } from '@/platform/alerts';
import { updateDraftMissionFlyingStatus, updateMissionApprovalsRequireResubmit } from '../../actions/saving';
import { MISSION_CHANGED } from '../../rules/serverCopy';
import { getMissionApprovalsRequireResubmit } from '../../selectors';
import { ApprovalStatus, type MissionApprovalsRequireResubmit } from '../../types';

type Submission = MissionApprovalsRequireResubmit[string];

const SUBMITTED_FIELDS = [
  'completed',
  'formVersionId',
  'relatedEntityId',
  'relatedEntityType',
  'requiringEntityId',
  'requiringEntityType',
  'submittedTime',
  'values',
  'localId',
  'formId',
] as const;

const toDraftIds = (approvals: Approval[]) =>
  approvals.filter(({ status }) => status === ApprovalStatus.DRAFT).map(({ id }) => id);

/** Submits the approvals, and keeps those that fail for another attempt. Returns whether all have arrived. */
function* submit(missionId: number, approvalIds: number[], submission: Omit<Submission, 'resubmit'>) {
  // Stored first, because the app may be closed between two requests.
  yield* put(updateMissionApprovalsRequireResubmit({ [missionId]: { ...submission, resubmit: approvalIds } }));
  yield* call(writeState);
  const resubmit: number[] = [];
  for (const id of approvalIds) {
    try {
      yield* submitDraftApproval(id, missionId, submission.submitMissionApprovalCommand);
    } catch (failure) {
      resubmit.push(id);
      yield* call(logException, failure, 'SAGA:submitDraftApproval');
    }
  }
  const isDone = resubmit.length === 0;
  yield* put(updateMissionApprovalsRequireResubmit(isDone ? null : { [missionId]: { ...submission, resubmit } }));
  return isDone;
}

/** Submits the mission's approvals, in its turn, once its plan is on the server. */
export function* doSubmitDraftApprovals(missionId: number, approvals: Approval[]) {
  const responses = yield* call(rekeyPresubmitResponses, missionId, approvals);
  const formResponses = responses.map((response) => pick(response, SUBMITTED_FIELDS) as FormResponse);
  return yield* call(submit, missionId, toDraftIds(approvals), {
    approvals,
    submitMissionApprovalCommand: { formResponses },
  });
}

/** Goes back to the list, unless the user has left planning in the meantime, for example through a notification. */
export function* returnToMissionList() {
  if (yield* select(getScreenIsInPlanning)) yield* call(backToMissionList);
  yield* put(refreshAfterPlanning());
}

function* findWaitingSubmission() {
  const [first] = Object.entries((yield* select(getMissionApprovalsRequireResubmit)) ?? {});
  return first && { ...first[1], missionId: Number(first[0]) };
}

/** Submits again what the server still has as a draft. Requests that seemed to have failed may have arrived. */
function* resubmitDrafts() {
  const waiting = yield* call(findWaitingSubmission);
  if (!waiting) return false;
  const { missionId, resubmit, ...submission } = waiting;
  const { approvals } = yield* call(fetchApprovals, missionId);
  const drafts = toDraftIds(approvals);
  const stands = (id: number) => approvals.some((one) => one.id === id && one.status !== ApprovalStatus.CANCELLED);
  if (difference(drafts, resubmit).length === 0 && resubmit.every(stands))
    return yield* call(submit, missionId, drafts, submission);
  // The office has chosen another workflow, so the approvals are other ones, without answers, or there are none.
  yield* put(updateMissionApprovalsRequireResubmit(null));
  alerts.show(...MISSION_CHANGED);
  return false;
}

export function* doResubmitDraftApprovals() {
  const waiting = yield* call(findWaitingSubmission);
  if (!waiting) return;
  yield* put(updateDraftMissionFlyingStatus(true));
  yield* put(startPlanMissionResubmitLoading());
  try {
    const isDone = yield* inTurn(waiting.missionId, resubmitDrafts);
    yield* put(fetchServerDocumentation(waiting.missionId));
    if (isDone) yield* call(returnToMissionList);
  } finally {
    yield* put(updateDraftMissionFlyingStatus(false));
    yield* put(stopPlanMissionResubmitLoading());
  }
}

export function* doCancelResubmitDraftApprovals() {
  const waiting = yield* call(findWaitingSubmission);
  if (waiting) yield* put(fetchServerDocumentation(waiting.missionId));
  yield* put(updateMissionApprovalsRequireResubmit(null));
  yield* put(stopPlanMissionResubmitLoading());
  yield* put(updateDraftMissionFlyingStatus(false));
  yield* call(returnToMissionList);
}
