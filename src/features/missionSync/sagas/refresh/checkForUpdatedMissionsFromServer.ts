import { put } from 'typed-redux-saga';
import { BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED } from '@/core/constants/missions';
import { indexById } from '@/core/selecting';
import { updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionHasBeenChanged } from '@/features/missions/rules/merge/changes';
import { isPastReadyToFly } from '@/features/missions/rules/status';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';

/**
 * Offers a backup of each begun mission that the office has changed meanwhile. Only the list's old record tells, so this
 * comes before a new one takes its place.
 */
export function* checkForUpdatedMissionsFromServer(
  missions: DisplayableMission[],
  previousResults: MissionResult[],
  previousList: DisplayableMission[],
) {
  const results = indexById(previousResults);
  const listed = indexById(previousList);
  for (const mission of missions) {
    const result = results.get(mission.id);
    const previous = listed.get(mission.id);
    if (!result || !previous || !isServerId(result.id)) continue;
    if (!isPastReadyToFly(result.status) || result.status === MissionStatus.CANCELLED) continue;
    if (getMissionHasBeenChanged(mission, previous))
      yield* put(updateMissionResultForBackup(result.id, true, BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED));
  }
}
