import { call, cancel, fork, put, select } from 'typed-redux-saga';
import { startRegisterMissionPrimaryDevice } from '@/features/missionSync/sagas/deviceRoles/startRegisterMissionPrimaryDevice';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import {
  cancelInstantMission,
  completeInstantMission,
  finishFlyingInstantMission,
  flyInstantMission,
} from '../../actions';
import { holdScreen } from '../holdScreen';
import { changeRunning } from './runningMission';

const REPEATS = {
  fly: flyInstantMission,
  finishFlying: finishFlyingInstantMission,
  complete: completeInstantMission,
  cancel: cancelInstantMission,
};

/** After a claim that failed the repeated step finds the other device again, and asks anew. */
export function* doTakeOverInstantMission() {
  const { id, takenOver, stoppedTransition, status } = (yield* select(getInstantMissionResult)) ?? {};
  if (id === undefined || !takenOver) return;
  yield* call(changeRunning, id, { takenOver: false, stoppedTransition: undefined });
  const holding = yield* fork(holdScreen);
  yield* call(startRegisterMissionPrimaryDevice, id);
  yield* cancel(holding);
  const running = yield* select(getInstantMissionResult);
  if (stoppedTransition && running?.id === id && running.status === status) yield* put(REPEATS[stoppedTransition](id));
}
