import { call, put, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateSingleMission } from '@/features/missions/actions/list';
import { isReplyLost } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { writeState } from '../writeState';

/**
 * Stores the reply to the creation of a draft, an offline or an instant mission. Returns false if the reply counts as
 * lost: everything then stays under the text id, in every slice.
 */
export function* moveToServerId(unsavedMissionId: string, mission: DisplayableMission) {
  if (isReplyLost(yield* select(getMissionResultById, mission.id), unsavedMissionId)) return false;
  yield* put(updatePostedOfflineMissionCandidate(unsavedMissionId, mission, (yield* select(getDeviceUniqueId)) ?? ''));
  yield* put(updateSingleMission(mission));
  yield* call(writeState);
  return true;
}
