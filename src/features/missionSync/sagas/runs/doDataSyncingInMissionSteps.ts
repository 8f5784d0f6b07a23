import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { isCutOff } from '@/features/missions/rules/merge/ownEnd';
import { isClosedToPosts, isPastReadyToFly } from '@/features/missions/rules/status';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Whether the server has closed the mission while the crew goes on. */
function* isClosedMeanwhile(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  const result = yield* select(getMissionResultById, missionId);
  return Boolean(
    result &&
      !result.forBackup &&
      isClosedToPosts(mission.status) &&
      isPastReadyToFly(result.status) &&
      isCutOff(mission, result),
  );
}

/** After every step of a mission: sends it, or offers a backup where the server takes nothing more. */
export function* doDataSyncingInMissionSteps({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  if (!(yield* select(getIsAutoSync)) || !isServerId(missionId)) return;
  try {
    if (yield* call(isClosedMeanwhile, missionId)) {
      yield* put(updateMissionResultForBackup(missionId, true));
      return;
    }
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doDataSyncingInMissionSteps');
  }
  yield* put(postMissionData(missionId));
}
