import { call, cancel, fork, put, type SagaGenerator, select } from 'typed-redux-saga';
import { startRegisterMissionPrimaryDevice } from '@/features/missionSync/sagas/deviceRoles/startRegisterMissionPrimaryDevice';
import { isServerId } from '@/features/missions/rules/ids';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import {
  cancelInstantMission,
  completeInstantMission,
  finishFlyingInstantMission,
  flyInstantMission,
} from '../../actions';
import { isFlightStepDue } from '../../rules/steps';
import type { InstantMissionResult, InstantTransition } from '../../types';
import { holdScreen } from '../holdScreen';
import { changeRunning } from './runningMission';
import { findObstacle, followOthers } from './withServer';

const REPEATS = {
  fly: flyInstantMission,
  finishFlying: finishFlyingInstantMission,
  complete: completeInstantMission,
  cancel: cancelInstantMission,
};

/** Whether the stopped step still means the mission as it is by now. */
const isDue = (step: InstantTransition, running: InstantMissionResult) => {
  if (step === 'fly' || step === 'finishFlying')
    return isFlightStepDue(step, running, { actualEndTime: running.landingTime ?? nowToTheSecond() });
  // The question does not say that its answer would cancel what the other crew has flown.
  return running.status === (step === 'cancel' ? MissionStatus.ON_SITE : MissionStatus.DONE_FLYING);
};

/** Tells whether the mission was seen and goes on. */
function* lookAgain(missionId: MissionId): SagaGenerator<boolean> {
  if (!isServerId(missionId)) return true;
  try {
    const obstacle = yield* call(findObstacle, missionId);
    if (obstacle === 'conflict' || obstacle === 'unknown') return false;
    yield* call(followOthers, missionId);
  } catch {
    return false; // the fetch has reported it
  }
  const running = yield* select(getInstantMissionResult);
  return running?.id === missionId && !running.forBackup;
}

/**
 * The question may have stood open for long, so the crew goes on from what the other device has done since. Without an answer
 * or after a claim that failed, the repeated step finds that device again, and asks anew.
 */
export function* doTakeOverInstantMission() {
  const { id, takenOver, stoppedTransition } = (yield* select(getInstantMissionResult)) ?? {};
  if (id === undefined || !takenOver) return;
  yield* call(changeRunning, id, { takenOver: false, stoppedTransition: undefined });
  const holding = yield* fork(holdScreen);
  if (yield* call(lookAgain, id)) yield* call(startRegisterMissionPrimaryDevice, id);
  yield* cancel(holding);
  const running = yield* select(getInstantMissionResult);
  if (running?.id !== id || running.forBackup || !stoppedTransition) return;
  if (isDue(stoppedTransition, running)) yield* put(REPEATS[stoppedTransition](id));
}
