import { put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { updateSetupInstantMission } from '../../actions';
import type { InstantMissionResult } from '../../types';

export function* requireResult(missionId: MissionId) {
  const result = yield* select(getMissionResultById, missionId);
  if (!result) throw new AerowyndError(`There is no working copy of mission ${missionId}`);
  return result;
}

/** Changes fields of the running mission. Does nothing if `missionId` is no longer the running one. */
export function* changeRunning(missionId: MissionId, fields: Partial<InstantMissionResult>) {
  const running = yield* select(getInstantMissionResult);
  if (running?.id !== missionId) return;
  yield* put(updateSetupInstantMission({ ...running, ...fields }));
}
