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
import { catchUpBeforeStep, followOthers } from './withServer';

const REPEATS = {
  fly: flyInstantMission,
  finishFlying: finishFlyingInstantMission,
  complete: completeInstantMission,
  cancel: cancelInstantMission,
};

/** Whether the stopped step is still the next one after what the other device has done. */
const isDue = (step: InstantTransition, running: InstantMissionResult) => {
  if (step === 'fly' || step === 'finishFlying')
    return isFlightStepDue(step, running, { actualEndTime: running.landingTime ?? nowToTheSecond() });
  // Cancel only before the flight: "Take Over" does not warn the crew that it would cancel a flight of the other crew.
  return running.status === (step === 'cancel' ? MissionStatus.ON_SITE : MissionStatus.DONE_FLYING);
};

/** Shows the mission as it is by now. Returns whether that worked and the mission still goes on. */
function* lookAgain(missionId: MissionId): SagaGenerator<boolean> {
  if (!isServerId(missionId)) return true;
  try {
    const obstacle = yield* call(catchUpBeforeStep, missionId);
    if (obstacle === 'conflict' || obstacle === 'unknown') return false;
    yield* call(followOthers, missionId);
  } catch {
    return false; // the fetch has reported the error
  }
  const running = yield* select(getInstantMissionResult);
  return running?.id === missionId && !running.forBackup;
}

/**
 * Handles "Take Over". The question may have been open for long, so the mission is first shown as the other device has
 * left it. If the claim fails, the repeated step leads to the same question again.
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
