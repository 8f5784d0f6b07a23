import { call, cancel, fork, put, type SagaGenerator, select } from 'typed-redux-saga';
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
import { holdScreen } from '../holdScreen';
import { changeRunning, requireResult } from './runningMission';
import { runTransition, validateMissionSources } from './transition';
import { finishFlyingInstantMissionWithoutSyncing, flyInstantMissionWithoutSyncing } from './withoutSyncing';
import { catchUpBeforeStep, type Obstacle, sendProgress } from './withServer';

const FLIGHT_STEPS = {
  fly: {
    status: MissionStatus.FLYING,
    steps: FLYING,
    toTimes: (now: string) => ({ actualStartTime: now }),
    onDevice: flyInstantMissionWithoutSyncing,
  },
  finishFlying: {
    status: MissionStatus.DONE_FLYING,
    steps: POST_MISSION,
    toTimes: (now: string, actualStartTime: MissionResult['actualStartTime']) => ({
      actualStartTime,
      ...toLandingTimes(actualStartTime, toMissionEnd({ actualStartTime, sorties: [] }, now)),
    }),
    onDevice: finishFlyingInstantMissionWithoutSyncing,
  },
};

/**
 * Takes a flight step and sends it. The reducer has already changed the working copy's status. Its times and the
 * running mission are stored before the first wait, so that nothing is lost if the app ends.
 */
function* takeFlightStep(name: keyof typeof FLIGHT_STEPS, askedId: MissionId) {
  const { status, steps, toTimes, onDevice } = FLIGHT_STEPS[name];
  const running = yield* select(getInstantMissionResult);
  const time = (name === 'finishFlying' && running?.landingTime) || nowToTheSecond();
  // If the landing is refused, this copy keeps its time for the next press of "Finish Flying".
  const previous = running && { ...running, landingTime: name === 'finishFlying' ? time : undefined };
  // Claim the mission for this device. If this step cannot send the claim, the next merge does, unless another has
  // one.
  if (name === 'fly') yield* call(startRegisterMissionPrimaryDevice, askedId, { countsAtOnce: true, waits: true });
  const { previousCopy: before, ...pressed } = yield* call(requireResult, askedId);
  const listed = yield* select(getMissionById, askedId);
  const times = toTimes(time, pressed.actualStartTime || listed?.actualStartTime);
  const stepped = { ...pressed, status, dirty: true, ...times };
  yield* put(updateMissionResult(stepped));
  yield* put(updateSetupInstantMission({ ...stepped, ...steps, landingTime: undefined }));

  /** Whether the crew has already taken the next step, even if that was refused and has left only its time. */
  function* isFollowed(missionId: MissionId) {
    const running = yield* select(getInstantMissionResult);
    const reached = (yield* select(getMissionResultById, missionId))?.status ?? status;
    return Boolean(running?.id === missionId && running.landingTime) || compareMissionStatus(reached, status) > 0;
  }

  function* takeBack(missionId: MissionId) {
    const result = yield* select(getMissionResultById, missionId);
    if (!before || !previous || result?.status !== status || !result.dirty) return;
    const restored = withoutStep(result, before, previous.dirty);
    yield* put(updateMissionResult(restored));
    // The crew may have corrected the duration since the press.
    const landingTime = previous.landingTime && (result.flightEndTime || previous.landingTime);
    yield* call(changeRunning, missionId, withWorkingCopy({ ...previous, landingTime, previousCopy: null }, restored));
    // The landing had switched off the reminders for this flight.
    if (name === 'finishFlying') yield* put(flyInstantMissionNotification(missionId));
  }

  function* onServer(missionId: number): SagaGenerator<Obstacle | undefined> {
    const obstacle = yield* call(catchUpBeforeStep, missionId, (mission: DisplayableMission) =>
      isFlightStepDue(name, mission, times),
    );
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

  const holding = yield* fork(holdScreen);
  yield* call(runTransition, { name, onDevice, onServer, takeBack, isFollowed }, askedId);
  yield* cancel(holding);
}

function* runFlightStep(name: keyof typeof FLIGHT_STEPS, askedId: MissionId) {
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
