import { call, delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { cancelMission } from '@/api/missions';
import { AerowyndError } from '@/core/errors';
import {
  startInstantMissionCalibrating,
  startInstantMissionLoading,
  stopInstantMissionCalibrating,
  stopInstantMissionLoading,
  stopMissionResultsLoading,
} from '@/features/asyncState/actions';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { insertMission, updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission, updateSingleMission } from '@/features/missions/actions/list';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { getInstantMissionResult, getPresentId } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionId, MissionStatus } from '@/features/missions/types';
import { resetAllNotices } from '@/features/organisations/actions';
import { callServer } from '@/store/sagas/callServer';
import {
  type cancelInstantMission,
  type completeInstantMission,
  initiateFetchRegisterStatusesInstantMission,
  resetInstantMission,
  updateInstantMissionDetailsError,
} from '../../actions';
import { COMPLETE, hasMissionTakenOff, POST_MISSION, toLandingTimes } from '../../rules/steps';
import { initCompleteAndWipeInstantMission, wipeInstantMission } from '../initCompleteAndWipeInstantMission';
import { changeRunning, requireResult } from './runningMission';
import { runTransition, validateMissionSources } from './transition';
import {
  cancelInstantMissionWithoutSyncing,
  completeInstantMissionWithoutSyncing,
  storeCancellation,
  storeCompletion,
} from './withoutSyncing';
import { catchUpBeforeStep, type Obstacle, sendEnd, sendProgress } from './withServer';

/** Milliseconds for the screen to change to the next mission. */
const CALIBRATING_TIME = 250;

function* completeOnServer(missionId: number) {
  const obstacle = yield* call(catchUpBeforeStep, missionId);
  if (obstacle) return obstacle;
  const { status, dirty } = yield* call(requireResult, missionId);
  // A sync has already sent this completion after its first upload had failed.
  if (hasMissionEnded(status) && !dirty) {
    yield* call(initCompleteAndWipeInstantMission, missionId);
    return undefined;
  }
  const running = yield* select(getInstantMissionResult);
  yield* call(storeCompletion, missionId);
  const { actualStartTime, actualEndTime } = yield* call(requireResult, missionId);
  yield* call(changeRunning, missionId, COMPLETE);
  // If the upload is refused, the crew goes on from the landing, even if that was refused too.
  const landing = { ...POST_MISSION, status: MissionStatus.DONE_FLYING, landingTime: undefined };
  const times = toLandingTimes(actualStartTime, actualEndTime ?? '');
  yield* call(sendEnd, missionId, running && { ...running, ...landing, ...times });
  return undefined;
}

/**
 * Whether nobody has taken off yet. The primary role does not tell: a flight that was made offline may have no primary
 * device.
 */
const isOnGround = (mission: DisplayableMission) => !hasMissionTakenOff(mission);

/**
 * Cancels a mission that has not flown. The request has no room for forms, so those that still wait are sent first.
 * Others may take off meanwhile, so the mission is looked at again.
 */
function* cancelBeforeFlight(missionId: number): SagaGenerator<Obstacle | undefined> {
  let obstacle = yield* call(catchUpBeforeStep, missionId, isOnGround);
  if (!obstacle && (yield* call(requireResult, missionId)).dirty) {
    if (!(yield* call(sendProgress, missionId))) throw new AerowyndError('The forms could not be sent');
    obstacle = yield* call(catchUpBeforeStep, missionId, isOnGround);
  }
  if (obstacle) return obstacle;
  const headers = yield* call(getRequestHeaders);
  yield* put(updateMissionResult({ ...(yield* call(requireResult, missionId)), cancelRequested: true }));
  yield* call(writeState);
  const mission = yield* callServer(() => cancelMission(missionId, headers));
  // A return to the app unblocks the screen, so the crew may have taken off meanwhile. That flight needs a backup.
  if (hasMissionTakenOff(yield* call(requireResult, missionId))) return undefined;
  yield* put(insertMission(mission, (yield* select(getDeviceUniqueId)) ?? ''));
  yield* put(stopMissionResultsLoading());
  yield* put(updateSingleMission(mission));
  yield* call(wipeInstantMission, missionId);
  return undefined;
}

/**
 * Cancels a mission that has flown. If no reply comes, the server may still have taken the cancellation, so it stays
 * stored and the next sync sends it again.
 */
function* cancelFlownMission(missionId: number, time: string) {
  const previous = yield* select(getInstantMissionResult);
  yield* call(storeCancellation, missionId, time);
  if (yield* call(sendEnd, missionId, previous)) yield* put(resetInstantMission(missionId));
  else if (!(yield* select(getInstantMissionResult))?.forBackup)
    yield* put(updateInstantMissionDetailsError('Failed to update the mission data on the server'));
}

function* cancelOnServer(missionId: number, time: string, pressedIn: MissionStatus | undefined) {
  if ((yield* select(getInstantMissionResult))?.status === MissionStatus.CANCELLED) {
    yield* call(wipeInstantMission, missionId);
    return undefined;
  }
  const { status } = yield* call(requireResult, missionId);
  // The status may have changed since the press: others may have taken off, or the take-off here was refused.
  if ([pressedIn, status].includes(MissionStatus.ON_SITE)) return yield* call(cancelBeforeFlight, missionId);
  // Look at the mission first: the server would cancel it even if another device has completed it.
  const obstacle = yield* call(catchUpBeforeStep, missionId);
  if (!obstacle) yield* call(cancelFlownMission, missionId, time);
  return obstacle;
}

function* complete(missionId: MissionId) {
  yield* put(selectMission(missionId));
  if (!(yield* call(validateMissionSources, missionId))) return;
  const onDevice = completeInstantMissionWithoutSyncing;
  yield* runTransition({ name: 'complete', onDevice, onServer: completeOnServer }, missionId);
}

function* cancel(missionId: MissionId) {
  // The flight ends now, even if the cancellation has to wait for the take-off to be sent.
  const time = nowToTheSecond();
  const pressedIn = (yield* select(getInstantMissionResult))?.status;
  const onDevice = (id: MissionId) => cancelInstantMissionWithoutSyncing(id, time);
  const onServer = (id: number) => cancelOnServer(id, time, pressedIn);
  yield* runTransition({ name: 'cancel', onDevice, onServer }, missionId);
}

function* runEnd(end: (missionId: MissionId) => Generator, askedId: MissionId) {
  yield* put(startInstantMissionLoading());
  yield* put(startInstantMissionCalibrating());
  try {
    yield* call(end, yield* select(getPresentId, askedId));
  } finally {
    yield* put(stopInstantMissionLoading());
    yield* put(resetAllNotices());
    yield* put(initiateFetchRegisterStatusesInstantMission());
    yield* delay(CALIBRATING_TIME);
    yield* put(stopInstantMissionCalibrating());
  }
}

export const doCompleteInstantMission = ({ payload }: ReturnType<typeof completeInstantMission>) =>
  runEnd(complete, payload.missionId);

export const doCancelInstantMission = ({ payload }: ReturnType<typeof cancelInstantMission>) =>
  runEnd(cancel, payload.missionId);
