import { compact } from 'es-toolkit';
import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { postNewMission } from '@/api/missionPlanning';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { insertMission, updateMissionResult } from '@/features/missions/actions/copies';
import { updateSingleMission } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { findPilotInCommand } from '@/features/missions/rules/lookups';
import { laterRecord } from '@/features/missions/rules/merge/changes';
import { afterEdit, isCutOffDraft } from '@/features/missions/rules/merge/submission';
import { getMissionById } from '@/features/missions/selectors/list';
import { getLocalNoticeAcknowledgementList, getMissionResultById } from '@/features/missions/selectors/results';
import {
  type Approval,
  type DisplayableMission,
  type MissionId,
  type MissionResult,
  MissionStatus,
} from '@/features/missions/types';
import { setupDraftMissionCreateCommand, toAcknowledgementCommands } from '@/features/planMission/rules/commands';
import { applyEdits, listEditsSince, markUnsent, type Plan } from '@/features/planMission/rules/storedPlan';
import {
  getStoredPlan,
  getSurroundings,
  updateOpenPlanFromReply,
} from '@/features/planMission/sagas/opening/openPlans';
import { getPlanRequiresApproval } from '@/features/planMission/selectors';
import { ApprovalStatus } from '@/features/planMission/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import { isAnswered } from '../../rules/refusals';
import { doMergeMission } from '../merge/doMergeMission';
import { moveToServerId } from '../offline/moveToServerId';
import { writeState } from '../writeState';
import { doUploadPresubmitFormResponses, getPresubmitResponses } from './answers';
import { cancelDraftApproval, requestDraftApproval } from './draftApprovals';
import { sendPlan } from './sendPlan';

export type SaveOptions = {
  /** The mission is to be started. A new one is made ready by its creation, unless its answers have to come first. */
  startsMission?: boolean;
  /** The draft's approvals are submitted next. */
  submits?: boolean;
  /** Approvals that are not decided yet are cancelled and requested again. */
  renewsApprovals?: boolean;
  /** Sent by a sync, not by the form's Fly, Submit or choice of a workflow. Crash reports tell the two apart. */
  isSync?: boolean;
};

export type ServerMission = DisplayableMission & { id: number };

/** Notes what this device is about to ask for, before the request is sent: the reply may be lost. */
function* noteRequestedEnd(missionId: MissionId, requestedEnd: MissionResult['requestedEnd']) {
  const held = yield* select(getMissionResultById, missionId);
  if (held && held.requestedEnd !== requestedEnd) yield* put(updateMissionResult({ ...held, requestedEnd }));
  yield* call(writeState);
}

/**
 * Asks the server to start or to delete the mission, and notes that. If the server refuses, the previous note comes
 * back: an earlier start may have arrived although its reply was lost.
 */
export function* requestEnd(
  missionId: MissionId,
  requestedEnd: NonNullable<MissionResult['requestedEnd']>,
  request: () => Generator,
) {
  const held = yield* select(getMissionResultById, missionId);
  yield* noteRequestedEnd(missionId, requestedEnd);
  try {
    yield* call(request);
  } catch (failure) {
    if (isAnswered(failure)) yield* noteRequestedEnd(missionId, held && afterEdit(held));
    throw failure;
  }
}

function* create(unsavedId: string, plan: Plan, startsAtOnce: boolean) {
  const user = yield* select(getAuthUser);
  const acknowledgements = toAcknowledgementCommands(
    yield* select(getLocalNoticeAcknowledgementList, unsavedId),
    user?.id,
  );
  const command = setupDraftMissionCreateCommand(plan, yield* select(getSurroundings, unsavedId), acknowledgements);
  const mission = yield* callPlatform((headers) => postNewMission(command, startsAtOnce, headers));
  if (!(yield* call(moveToServerId, unsavedId, mission))) throw new AerowyndError('Failed creating mission');
  return mission;
}

const isDraft = ({ status }: Approval) => status === ApprovalStatus.DRAFT;
const isRejected = ({ status }: Approval) => status === ApprovalStatus.REJECTED;
const isUndecided = (approval: Approval) => isDraft(approval) || approval.status === ApprovalStatus.PENDING;

/** Cancels and requests approvals, so that the draft has those that its workflow asks for. */
function* settleApprovals(saved: ServerMission, plan: Plan, { submits, renewsApprovals }: SaveOptions, isNew: boolean) {
  let mission: DisplayableMission = saved;
  for (const { id } of renewsApprovals ? saved.approvals.filter(isUndecided) : [])
    mission = yield* cancelDraftApproval(id, saved.id);
  if (!(yield* select(getPlanRequiresApproval, plan.newMissionDetails))) {
    const latest = mission.latestApproval;
    return isNew && latest && isDraft(latest) ? yield* cancelDraftApproval(latest.id, saved.id) : mission;
  }
  const standing = mission.approvals.filter(({ status }) => status !== ApprovalStatus.CANCELLED);
  // An earlier renewal may have been interrupted after it had cancelled the old approvals.
  const lacksOne = mission.approvals.some(({ authorityWorkflowVersionId: versionId }) =>
    standing.every((approval) => approval.authorityWorkflowVersionId !== versionId),
  );
  const needsRequest =
    renewsApprovals || lacksOne || standing.every(isRejected) || (submits && !standing.every(isDraft));
  return needsRequest ? yield* requestDraftApproval(saved.id) : mission;
}

const isIncomplete = ({ craftIds, missionCrewDetails }: DisplayableMission) =>
  compact(craftIds ?? []).length === 0 || !findPilotInCommand(missionCrewDetails);

/** Stores the server's copy. It replaces the working copy unless the crew has already begun the mission. */
export function* storeServerCopy(reply: DisplayableMission) {
  // A refresh may have brought a later copy in the meantime.
  const mission = laterRecord(yield* select(getMissionById, reply.id), reply);
  const held = yield* select(getMissionResultById, mission.id);
  const isCutOff = held && isCutOffDraft(mission, held);
  if (held?.status === MissionStatus.DRAFT && !isCutOff)
    yield* put(insertMission(mission, (yield* select(getDeviceUniqueId)) ?? ''));
  else if (held) yield* put(updateSingleMission(mission));
  if (isCutOff) yield* call(doMergeMission, mission);
}

function* settle(mission: DisplayableMission, sent: Plan, areAnswersSent: boolean) {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation } = sent;
  const { newMissionDetails, newMissionLocation } = yield* select(getStoredPlan, mission.id);
  const now = { draftDetails: newMissionDetails, draftLocation: newMissionLocation };
  const held = yield* select(getMissionResultById, mission.id);
  const editedSince = listEditsSince({ draftDetails, draftLocation }, { ...held, ...now });
  const isDone = editedSince.length === 0 && areAnswersSent;
  if (held?.status === MissionStatus.DRAFT)
    yield* put(updateMissionResult(markUnsent({ ...held, dirty: held.dirty && !isDone }, editedSince)));
  yield* call(storeServerCopy, mission);
  const stored = yield* select(getMissionResultById, mission.id);
  if (!stored?.cutOffDraft) {
    // If the mission turns out to be started, the server's copy has replaced later edits. Put them back.
    if (stored && held?.dirty && editedSince.length > 0)
      yield* put(
        updateMissionResult(
          markUnsent({ ...stored, ...applyEdits(stored, now, editedSince), dirty: true }, editedSince),
        ),
      );
    if (!areAnswersSent) yield* put(updateMissionDirty(mission.id, true));
  }
  yield* call(updateOpenPlanFromReply, mission, { missionDate: draftDetails.missionDate, location: draftLocation });
  yield* call(writeState);
}

const toSenderName = (isNew: boolean, { isSync, submits }: SaveOptions) => {
  if (submits) return 'doUploadPresubmitFormResponses - [doSubmitDraftApprovals]';
  if (isSync) return isNew ? 'doPostDraftMissionOnSync' : 'doUpdateDraftMissionOnSync';
  return isNew ? 'doCreateNewMission' : 'doUpdatePlanningMission';
};

/**
 * Sends a stored draft: details, location, approvals and answers. To be called within `inTurn`. If only the answers
 * fail, the draft stays `dirty`, and `answersFailure` is returned. Any other failure is thrown.
 */
export function* doSaveDraftToServer(
  draftId: MissionId,
  options: SaveOptions = {},
): SagaGenerator<{ mission: ServerMission; answersFailure?: unknown }> {
  const isNew = !isServerId(draftId);
  const startsAtOnce =
    isNew && options.startsMission === true && (yield* select(getPresubmitResponses, draftId)).length === 0;
  yield* noteRequestedEnd(draftId, startsAtOnce ? 'start' : undefined);
  const plan = yield* select(getStoredPlan, draftId);
  const listed = yield* select(getMissionById, draftId);
  const saving = isServerId(draftId) ? sendPlan(draftId, plan) : create(draftId, plan, startsAtOnce);
  let mission = (yield* saving) as ServerMission;

  const failures: { approvals?: unknown; answers?: unknown } = {};
  const hasOtherWorkflow =
    !isNew && listed && (listed.missionWorkflowVersionId ?? null) !== plan.newMissionDetails.missionWorkflowVersionId;
  try {
    const renewsApprovals = options.renewsApprovals || hasOtherWorkflow;
    if (mission.status === MissionStatus.DRAFT)
      mission = (yield* call(settleApprovals, mission, plan, { ...options, renewsApprovals }, isNew)) as ServerMission;
  } catch (failure) {
    failures.approvals = failure;
  }
  try {
    // A new draft without an RPA or a pilot can't be submitted yet, so its answers are not moved to the approvals.
    yield* call(doUploadPresubmitFormResponses, mission.id, isNew && isIncomplete(mission) ? [] : mission.approvals);
  } catch (failure) {
    failures.answers = failure;
    yield* call(logException, failure, `SAGA:${toSenderName(isNew, options)} - [updateMissionPlanningDocumentation]`);
  }
  yield* call(settle, mission, plan, !failures.answers);
  if (failures.approvals) throw failures.approvals;
  return { mission, answersFailure: failures.answers };
}
