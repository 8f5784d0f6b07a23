import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import { withWorkingCopy } from '@/features/missionSync/rules/instantCopies';
import { toPostingCopy } from '@/features/missionSync/rules/postingCopy';
import { getBackupMessage } from '@/features/missionSync/rules/refusals';
import { checkPrimaryDeviceRole } from '@/features/missionSync/sagas/deviceRoles/checkPrimaryDeviceRole';
import { mergeMissionOrDraft } from '@/features/missionSync/sagas/merge/doMergeMission';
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
import type { DisplayableMission, MissionId, MissionResult } from '@/features/missions/types';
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

/** Returns this device's role in the mission; undefined while the device does not know its own id. */
function* findRole(missionId: number, mission: DisplayableMission) {
  try {
    return yield* call(checkPrimaryDeviceRole, missionId, mission);
  } catch {
    return undefined; // the error has been reported
  }
}

/** Shows the question about a backup if the working copy is marked for one. Returns whether it is. */
function* askAboutBackup(missionId: MissionId) {
  if (!(yield* call(requireResult, missionId)).forBackup) return false;
  yield* call(changeRunning, missionId, { forDelete: true });
  yield* put(updateInstantMissionDetailsError(null));
  return true;
}

/** Marks the working copy for backup if the mission has ended on the server without the work that was done here. */
function* markLostWork(mission: DisplayableMission, result: MissionResult): SagaGenerator<Obstacle | undefined> {
  if (!isPastReadyToFly(result.status) || hasArrived(mission, result)) return undefined;
  const deviceId = (yield* select(getDeviceUniqueId)) ?? '';
  yield* put(updateMissionResult(withBackupMark(mission, result, deviceId)));
  return (yield* call(askAboutBackup, result.id)) ? 'conflict' : 'overtaken';
}

/** Fetches the mission and merges it into the working copy. If something stops the step, returns that instead. */
export function* catchUpBeforeStep(
  missionId: number,
  isDue: (mission: DisplayableMission) => boolean = () => true,
  isRepeated = false,
): SagaGenerator<Obstacle | undefined> {
  let mission: DisplayableMission;
  try {
    mission = yield* call(fetchMissionById, missionId);
  } catch (failure) {
    if (getBackupMessage(failure)) {
      yield* put(updateInstantMissionDetailsError(null));
      return 'conflict';
    }
    if (isRepeated) return 'unknown';
    throw failure;
  }
  const hasFetchedAnswers = !isRepeated && (yield* call(lookAtAnswers, mission));
  const result = yield* call(requireResult, missionId);
  if (hasMissionEnded(mission.status)) return yield* call(markLostWork, mission, result);
  const role = yield* call(findRole, missionId, mission);
  if (role === 'NOT_PRIMARY') {
    yield* put(forceTakeoverMissionPrimaryDevice(missionId));
    return 'takenOver';
  }
  if (!isDue(mission)) return 'overtaken';
  if (!role) return 'unknown';
  // Others may have taken the step while the answers were fetched.
  if (hasFetchedAnswers) return yield* call(catchUpBeforeStep, missionId, isDue, true);
  yield* call(mergeMissionOrDraft, mission);
  return undefined;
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
  yield* call(mergeMissionOrDraft, mission);
  const result = yield* call(requireResult, missionId);
  if (hasEnded) {
    if (yield* call(askAboutBackup, missionId)) return;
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
