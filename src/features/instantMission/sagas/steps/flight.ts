import { call, cancel, fork, put, select } from 'typed-redux-saga';
import { withWorkingCopy } from '@/features/missionSync/rules/instantCopies';
import { startRegisterMissionPrimaryDevice } from '@/features/missionSync/sagas/deviceRoles/startRegisterMissionPrimaryDevice';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { toMissionEnd } from '@/features/missions/rules/ends';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { compareMissionStatus } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { resetAllNotices } from '@/features/organisations/actions';
import {
  type finishFlyingInstantMission,
  type flyInstantMission,
  flyInstantMissionNotification,
  updateInstantMissionDetailsError,
  updateSetupInstantMission,
} from '../../actions';
import { FLYING, isFlightStepDue, POST_MISSION, toLandingTimes, withoutStep } from '../../rules/steps';
import type { InstantMissionResult } from '../../types';
import { holdScreen } from '../holdScreen';
import { changeRunning, requireResult } from './runningMission';
import { runTransition, validateMissionSources } from './transition';
import { finishFlyingInstantMissionWithoutSyncing, flyInstantMissionWithoutSyncing } from './withoutSyncing';
import { catchUpBeforeStep, sendProgress } from './withServer';

const FLIGHT_STEPS = {
  fly: { status: MissionStatus.FLYING, steps: FLYING, onDevice: flyInstantMissionWithoutSyncing },
  finishFlying: {
    status: MissionStatus.DONE_FLYING,
    steps: POST_MISSION,
    onDevice: finishFlyingInstantMissionWithoutSyncing,
  },
};
type FlightStep = keyof typeof FLIGHT_STEPS;

/** The time of a step, and both copies as they were before it. */
type Before = { time: string; result?: MissionResult | null; running?: InstantMissionResult };

/**
 * Writes the step into both copies before the first wait, so that nothing is lost if the app ends. The reducer has
 * already changed the working copy's status.
 */
function* recordFlightStep(name: FlightStep, missionId: MissionId) {
  const { status, steps } = FLIGHT_STEPS[name];
  const running = yield* select(getInstantMissionResult);
  const time = (name === 'finishFlying' && running?.landingTime) || nowToTheSecond();
  // This step sends the claim. If it cannot, the next merge does, unless another device has one.
  if (name === 'fly') yield* call(startRegisterMissionPrimaryDevice, missionId, { countsAtOnce: true, waits: true });
  const { previousCopy, ...pressed } = yield* call(requireResult, missionId);
  const start = pressed.actualStartTime || (yield* select(getMissionById, missionId))?.actualStartTime;
  const end = toMissionEnd({ actualStartTime: start, sorties: [] }, time);
  const times = name === 'fly' ? { actualStartTime: time } : { actualStartTime: start, ...toLandingTimes(start, end) };
  const recorded = { ...pressed, status, dirty: true, ...times };
  yield* put(updateMissionResult(recorded));
  yield* put(updateSetupInstantMission({ ...recorded, ...steps, landingTime: undefined }));
  return { recorded, before: { time, result: previousCopy, running } };
}

function* sendFlightStep(name: FlightStep, recorded: MissionResult, missionId: number) {
  const isDue = (mission: DisplayableMission) => isFlightStepDue(name, mission, recorded);
  const obstacle = yield* call(catchUpBeforeStep, missionId, isDue);
  if (obstacle && obstacle !== 'unknown') return obstacle;
  // If nobody can tell which device flies the mission, the queue checks again and sends the step later.
  if (!obstacle) {
    const { localPrimaryDeviceInfo: claim } = yield* call(requireResult, missionId);
    if (claim?.status !== 'SYNCED') yield* call(startRegisterMissionPrimaryDevice, missionId);
    yield* call(sendProgress, missionId);
  }
  yield* put(updateInstantMissionDetailsError(null));
  return undefined;
}

/** Restores both copies after a refused step. Returns false if the crew has already taken the next one. */
function* takeBackFlightStep(name: FlightStep, before: Before, missionId: MissionId) {
  const { status } = FLIGHT_STEPS[name];
  const running = yield* select(getInstantMissionResult);
  const result = yield* select(getMissionResultById, missionId);
  // The landing may have been refused as well. Then only its time shows that it was pressed.
  if (running?.id === missionId && running.landingTime) return false;
  if (compareMissionStatus(result?.status ?? status, status) > 0) return false;
  const isStepUnsent = result?.status === status && result.dirty;
  if (!isStepUnsent || !before.result || !before.running) return true;
  const restored = withoutStep(result, before.result, before.running.dirty);
  yield* put(updateMissionResult(restored));
  // The crew may have corrected the duration since the press.
  const landingTime = name === 'finishFlying' ? result.flightEndTime || before.time : undefined;
  const previous = { ...before.running, landingTime, previousCopy: null };
  yield* call(changeRunning, missionId, withWorkingCopy(previous, restored));
  // The landing had switched off the reminders for this flight.
  if (name === 'finishFlying') yield* put(flyInstantMissionNotification(missionId));
  return true;
}

function* takeFlightStep(name: FlightStep, askedId: MissionId) {
  const { onDevice } = FLIGHT_STEPS[name];
  const { recorded, before } = yield* call(recordFlightStep, name, askedId);
  const onServer = (missionId: number) => sendFlightStep(name, recorded, missionId);
  const takeBack = (missionId: MissionId) => takeBackFlightStep(name, before, missionId);
  const holding = yield* fork(holdScreen);
  yield* call(runTransition, { name, onDevice, onServer, takeBack }, askedId);
  yield* cancel(holding);
}

function* runFlightStep(name: FlightStep, askedId: MissionId) {
  const missionId = yield* select(getPresentId, askedId);
  yield* put(selectMission(missionId));
  try {
    if (yield* call(validateMissionSources, missionId)) yield* call(takeFlightStep, name, missionId);
  } finally {
    yield* put(resetAllNotices());
  }
}

export const doFlyInstantMission = ({ payload }: ReturnType<typeof flyInstantMission>) =>
  runFlightStep('fly', payload.missionId);

export const doFinishFlyingInstantMission = ({ payload }: ReturnType<typeof finishFlyingInstantMission>) =>
  runFlightStep('finishFlying', payload.missionId);
