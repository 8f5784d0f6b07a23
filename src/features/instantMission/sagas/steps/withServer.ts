import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import { withWorkingCopy } from '@/features/missionSync/rules/instantCopies';
import { toPostingCopy } from '@/features/missionSync/rules/postingCopy';
import { getBackupMessage } from '@/features/missionSync/rules/refusals';
import { checkPrimaryDeviceRole } from '@/features/missionSync/sagas/deviceRoles/checkPrimaryDeviceRole';
import { doMergeMission } from '@/features/missionSync/sagas/merge/doMergeMission';
import { fetchMissionById } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { lookAtAnswers } from '@/features/missionSync/sagas/merge/lookAtAnswers';
import { doCompleteMission } from '@/features/missionSync/sagas/posting/doCompleteMission';
import { doUpdateMission } from '@/features/missionSync/sagas/posting/doUpdateMission';
import { updateMissionResult } from '@/features/missions/actions/copies';
import {
  forceTakeoverMissionPrimaryDevice,
  postCompletedMission,
  postMissionData,
  updateSyncingStatusForMission,
} from '@/features/missions/actions/sync';
import { hasArrived, isAllOnServer } from '@/features/missions/rules/merge/allOnServer';
import { withBackupMark } from '@/features/missions/rules/merge/backupMark';
import { asSent } from '@/features/missions/rules/merge/ownEnd';
import { hasMissionEnded, isPastReadyToFly } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { updateInstantMissionDetailsError } from '../../actions';
import { toRunningMission } from '../../rules/steps';
import type { InstantMissionResult } from '../../types';
import { initCompleteAndWipeInstantMission } from '../initCompleteAndWipeInstantMission';
import { changeRunning, requireResult } from './runningMission';
import { prepareInstantMissionWithoutSyncing } from './withoutSyncing';

/**
 * Why a step cannot be sent. 'conflict': the crew has to decide about a backup. 'takenOver': another device flies the
 * mission. 'overtaken': others have taken this step or ended the mission. 'unknown': nobody can tell who flies it.
 */
export type Obstacle = 'conflict' | 'takenOver' | 'overtaken' | 'unknown';

/** Whether this device has the primary role; undefined while it does not know its own id. */
function* findRole(missionId: number, mission: DisplayableMission) {
  try {
    return yield* call(checkPrimaryDeviceRole, missionId, mission);
  } catch {
    return undefined; // the error has been reported
  }
}

/** Returns whether the crew has to decide about a backup first, and if so shows that question. */
function* isForBackup(missionId: number) {
  if (!(yield* call(requireResult, missionId)).forBackup) return false;
  yield* call(changeRunning, missionId, { forDelete: true });
  yield* put(updateInstantMissionDetailsError(null));
  return true;
}

/**
 * Fetches the mission and returns what stops a step, if anything; otherwise merges the server's copy. Fetching the
 * answers to its forms takes time, so the mission is fetched once more after that. The running mission keeps its own
 * status, from which a backup would go on.
 */
export function* findObstacle(
  missionId: number,
  isDue: (mission: DisplayableMission) => boolean = () => true,
  isRepeated = false,
): SagaGenerator<Obstacle | undefined> {
  let mission: DisplayableMission;
  try {
    mission = yield* call(fetchMissionById, missionId);
  } catch (failure) {
    // A crew that has lost access to the mission is asked about a backup.
    if (!getBackupMessage(failure)) {
      if (isRepeated) return 'unknown';
      throw failure;
    }
    yield* put(updateInstantMissionDetailsError(null));
    return 'conflict';
  }
  const hasAsked = !isRepeated && (yield* call(lookAtAnswers, mission));
  const result = yield* call(requireResult, missionId);
  if (!hasMissionEnded(mission.status)) {
    const role = yield* call(findRole, missionId, mission);
    if (role === 'NOT_PRIMARY') {
      yield* put(forceTakeoverMissionPrimaryDevice(missionId));
      return 'takenOver';
    }
    if (!isDue(mission)) return 'overtaken';
    if (!role) return 'unknown';
    if (hasAsked) return yield* call(findObstacle, missionId, isDue, true);
    yield* call(doMergeMission, mission, undefined, true);
    return undefined;
  }
  if (!isPastReadyToFly(result.status) || hasArrived(mission, result)) return undefined;
  const deviceId = (yield* select(getDeviceUniqueId)) ?? '';
  yield* put(updateMissionResult(withBackupMark(mission, result, deviceId)));
  return (yield* call(isForBackup, missionId)) ? 'conflict' : 'overtaken';
}

/**
 * Shows the mission as other devices have left it, or closes it if they have ended it. Answers that were entered here
 * are sent after that.
 */
export function* followOthers(missionId: number) {
  const mission = yield* select(getMissionById, missionId);
  const before = yield* call(requireResult, missionId);
  const hasEnded = hasMissionEnded(mission?.status);
  if (mission && hasEnded && isAllOnServer(mission, before)) yield* put(updateMissionResult(asSent(before)));
  yield* call(doMergeMission, mission, undefined, true);
  const result = yield* call(requireResult, missionId);
  if (hasEnded) {
    if (yield* call(isForBackup, missionId)) return;
    yield* call(initCompleteAndWipeInstantMission, missionId);
    if (result.dirty) yield* put(postMissionData(missionId));
    return;
  }
  const landingTime = (yield* select(getInstantMissionResult))?.landingTime;
  const running = toRunningMission(result);
  if (running) yield* call(changeRunning, missionId, { ...running, landingTime });
  if (!(yield* select(getIsDocumentationUpToDate, missionId))) yield* put(fetchServerDocumentation(missionId));
}

/**
 * Sends the working copy and returns whether the server has accepted it. The running mission goes back to `previous`
 * only if this upload is refused: after a later refusal the crew would lose what it has entered since.
 */
function* upload(send: typeof doUpdateMission, missionId: number, previous?: InstantMissionResult) {
  yield* call(prepareInstantMissionWithoutSyncing, missionId);
  const sent = yield* call(requireResult, missionId);
  const running = yield* select(getInstantMissionResult);
  const previousCopy = previous && { ...previous, id: missionId, previousCopy: null };
  if (running) yield* call(changeRunning, missionId, { ...withWorkingCopy(running, sent), previousCopy });
  // Unlike the queue, a step also sends the acknowledgements of notices.
  const isAccepted = yield* call(send, missionId, toPostingCopy(sent, false), false, sent);
  yield* call(changeRunning, missionId, { previousCopy: null });
  return isAccepted;
}

/** Sends a take-off, a landing or filled-in forms. They stay on the device even if the upload fails. */
export const sendProgress = (missionId: number) => upload(doUpdateMission, missionId);

/** Sends the end of a mission. The running mission is closed once the server has accepted it. */
export function* sendEnd(missionId: number, previous?: InstantMissionResult) {
  yield* put(postCompletedMission(missionId));
  try {
    return yield* call(upload, doCompleteMission, missionId, previous);
  } finally {
    yield* put(updateSyncingStatusForMission(missionId, false));
    yield* call(changeRunning, missionId, { syncing: false });
  }
}
