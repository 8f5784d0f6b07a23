import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { AerowyndError, normalizeError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { isUpToDate } from '@/features/documentation/rules/outdated';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { updateSetupInstantMission } from '@/features/instantMission/actions';
import { getAuthUser } from '@/features/login/selectors';
import { updateMissionResultApprovalConditions } from '@/features/missions/actions/approvals';
import {
  forceTakeoverMissionPrimaryDevice,
  type postMissionData,
  postMissionDataFailed,
  postMissionDataNoChange,
  registerMissionPrimaryDevice,
  updateSyncingStatusForMission,
} from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { isMissionAFlight } from '@/features/missions/rules/merge/instantEnds';
import { hasMissionEnded, isMissionCompletedOrCancelled } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getIsRunningInstantMission,
  getMissionResultById,
} from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { untilUserLeaves } from '@/store/sagas/withLogoutRace';
import { withWorkingCopy } from '../../rules/instantCopies';
import { conditionsOfApprovals, toPostingCopy } from '../../rules/postingCopy';
import { hasProgressToSend, isSentAsCompletion } from '../../rules/uploadCommands';
import { checkPrimaryDeviceRole } from '../deviceRoles/checkPrimaryDeviceRole';
import { inTurn } from '../inTurn';
import { mergeMissionOrDraft } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';
import { lookAtAnswers } from '../merge/lookAtAnswers';
import { sendPlanOfStartedDraft } from '../offline/doPrepareServerMissionForLocallyDoneMission';
import { isMissionInOfflineList } from '../offline/isMissionInOfflineList';
import { writeState } from '../writeState';
import { doCompleteMission } from './doCompleteMission';
import { doUpdateMission } from './doUpdateMission';
import { undoInstantCompletion } from './undoInstantCompletion';

type Post = { missionId: number; isInTurn: boolean; isInstant: boolean };

/** A copy marked for backup waits for the user's decision. */
const waitsToBeSent = ({ dirty, forBackup }: MissionResult, isInstant: boolean) => (dirty || isInstant) && !forBackup;

const getIsMissionAFlight = (state: RootState, missionId: number) => {
  const mission = getMissionById(state, missionId);
  const result = getMissionResultById(state, missionId);
  return Boolean(mission && result && isMissionAFlight(mission, result));
};

/**
 * Whether this is an instant mission, whose steps send requests of their own. One may still be on its way when the
 * mission has already been closed here.
 */
const getHasSteps = (state: RootState, missionId: number) =>
  getIsRunningInstantMission(state, missionId) || getIsMissionAFlight(state, missionId);

const hasInstantType = (mission: DisplayableMission | undefined) => mission?.type === MissionType.INSTANT_MISSION;

function* refreshRunningInstantMission(result: MissionResult) {
  const running = yield* select(getInstantMissionResult);
  if (running) yield* put(updateSetupInstantMission(withWorkingCopy(running, result)));
}

/**
 * Fetches and merges the mission before a post, which replaces the server's whole list of flights. If that includes a
 * fetch of the answers or a new claim, it takes time in which the mission may change, so all of it is repeated.
 */
function* catchUp(missionId: number, hasClaimed = false, asks = true): SagaGenerator<void> {
  const fetched = yield* call(fetchMissionById, missionId);
  const hasAsked = asks && (yield* call(lookAtAnswers, fetched));
  // A refresh may have brought a later copy in the meantime.
  const mission = (yield* select(getMissionById, missionId)) ?? fetched;
  const role = yield* call(checkPrimaryDeviceRole, missionId, mission);
  yield* call(mergeMissionOrDraft, mission);
  const { localPrimaryDeviceInfo: claim, forBackup } = (yield* select(getMissionResultById, missionId)) ?? {};
  if (forBackup) return;
  if (hasAsked) {
    const haveCome = isUpToDate(fetched, (yield* select(getServerDocumentation))[missionId]);
    return yield* call(catchUp, missionId, hasClaimed, haveCome);
  }
  if (role === 'PRIMARY') return;
  if (claim?.status === 'SYNCED') return hasClaimed ? undefined : yield* call(catchUp, missionId, true, asks);
  if (role === 'NO_PRIMARY') return;
  if (hasMissionEnded(mission.status)) {
    // The mission has ended, so nobody flies it any more. The claim shows the other devices that this one has taken
    // part. An instant mission is not claimed, because its claim would mean that this device has flown or landed it.
    if (!claim && !(yield* select(getIsMissionAFlight, missionId))) yield* put(registerMissionPrimaryDevice(missionId));
    return;
  }
  if (!claim) yield* put(forceTakeoverMissionPrimaryDevice(missionId));
  throw new AerowyndError('Ask for Primary Role');
}

function* completeApprovalConditions(missionId: number) {
  const result = yield* select(getMissionResultById, missionId);
  const mission = yield* select(getMissionById, missionId);
  if (mission && !result?.approvalConditions)
    yield* put(updateMissionResultApprovalConditions(missionId, conditionsOfApprovals(mission)));
}

/** Whether acceptances or acknowledgements have to be sent before the completion, which does not carry them. */
function* isProgressMissing(missionId: number) {
  const result = yield* select(getMissionResultById, missionId);
  const mission = yield* select(getMissionById, missionId);
  const user = yield* select(getAuthUser);
  return Boolean(result && hasProgressToSend(toPostingCopy(result, hasInstantType(mission)), mission, user?.id));
}

/**
 * Writes the state to the device and returns the working copy that was written. If a merge changes the copy during the
 * write, it is written again.
 */
function* writeCopy(missionId: number): SagaGenerator<MissionResult | undefined> {
  const result = yield* select(getMissionResultById, missionId);
  yield* call(writeState);
  return result === (yield* select(getMissionResultById, missionId)) ? result : yield* call(writeCopy, missionId);
}

/** Sends the working copy as it is now, after all waiting. Returns whether the server has accepted it. */
function* send({ missionId, isInstant }: Post, isProgressOnly = false) {
  const result = yield* call(writeCopy, missionId);
  if (!result || !waitsToBeSent(result, isInstant)) return false;
  const sent = isProgressOnly ? { ...result, status: MissionStatus.DONE_FLYING, actualEndTime: undefined } : result;
  const copy = toPostingCopy(sent, hasInstantType(yield* select(getMissionById, missionId)));
  const isOffline = isMissionCompletedOrCancelled(result.status) && (yield* call(isMissionInOfflineList, missionId));
  const upload = isSentAsCompletion(sent) ? doCompleteMission : doUpdateMission;
  return yield* call(upload, missionId, copy, isOffline, sent);
}

function* post(request: Post) {
  const { missionId, isInTurn, isInstant } = request;
  const result = yield* select(getMissionResultById, missionId);
  if (isInstant && result) yield* call(refreshRunningInstantMission, result);
  if (!result) throw new AerowyndError(`Can't find missionResult by id: ${missionId}`);
  if (!waitsToBeSent(result, isInstant)) {
    yield* put(postMissionDataNoChange(missionId));
    return;
  }
  if (!(yield* select(getNetworkConnected))) throw new AerowyndError('Disconnected network');
  if ((yield* untilUserLeaves(() => catchUp(missionId))).userLeft) return;
  if (!isInTurn) yield* call(sendPlanOfStartedDraft, missionId);
  yield* call(completeApprovalConditions, missionId);
  if (!isInstant && (yield* call(isProgressMissing, missionId)) && !(yield* call(send, request, true))) return;
  yield* call(send, request);
}

function* recordFailure(missionId: number, failure: unknown) {
  yield* call(logException, failure, 'SAGA:doPostMissionData');
  // After a logout the store no longer holds the mission.
  if (yield* select(getMissionResultById, missionId))
    yield* put(postMissionDataFailed(missionId, JSON.stringify(normalizeError(failure))));
  if (yield* select(getIsRunningInstantMission, missionId)) yield* call(undoInstantCompletion);
}

function* attempt(missionId: number, isInTurn: boolean) {
  const isInstant = yield* select(getIsRunningInstantMission, missionId);
  try {
    yield* call(post, { missionId, isInTurn, isInstant });
  } catch (failure) {
    yield* call(recordFailure, missionId, failure);
  } finally {
    yield* put(updateSyncingStatusForMission(missionId, false));
  }
}

/** Handles one post of the queue, and removes the mark of running work. Fails only if the user leaves. */
export function* doPostMissionData({ payload }: ReturnType<typeof postMissionData>) {
  const { missionId } = payload;
  if (!isServerId(missionId)) {
    yield* put(postMissionDataNoChange(missionId));
    return;
  }
  const isInTurn = yield* select(getHasSteps, missionId);
  const run = () => call(attempt, missionId, isInTurn);
  yield* isInTurn ? inTurn(missionId, run) : run();
}
