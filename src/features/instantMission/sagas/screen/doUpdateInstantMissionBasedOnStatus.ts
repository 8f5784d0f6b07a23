import { call, put, select } from 'typed-redux-saga';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import { type updateInstantMissionBasedOnStatus, updateInstantMissionDetailsError } from '../../actions';
import { toRunningMission } from '../../rules/steps';
import { takeUpRunning } from './takeUpRunning';

/** Makes a started mission the running one, at the step that fits its status. */
export function* doUpdateInstantMissionBasedOnStatus({
  payload,
}: ReturnType<typeof updateInstantMissionBasedOnStatus>) {
  const result = yield* select(getMissionResultById, yield* select(getPresentId, payload.missionId));
  if (!result) return;
  yield* put(updateInstantMissionDetailsError(null));
  const running = toRunningMission(result, yield* select(getInstantMissionResult));
  if (running) yield* call(takeUpRunning, running, yield* select(getMissionById, result.id));
}
