import { put, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateMissionResultForBackup } from '@/features/missions/actions/copies';
import { changeCurrentMissionNotInListFlag } from '@/features/missions/actions/run';
import { isAtStake } from '@/features/missions/rules/merge/backupMark';
import { isUnsent } from '@/features/missions/rules/merge/unsent';
import { isPastDraft } from '@/features/missions/rules/status';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getBackupMessage } from '../../rules/refusals';

/**
 * Marks the working copy for backup if the platform has refused its mission. If nothing is at stake, the user is only
 * told that it is not available. `refusedVersion` is given if the mission can still be fetched.
 */
export function* recordRefusal(missionId: number, failure: unknown, refusedVersion?: string) {
  const message = getBackupMessage(failure);
  const result = yield* select(getMissionResultById, missionId);
  if (!message || !result || !isPastDraft(result.status)) return;
  const listed = yield* select(getMissionById, missionId);
  if (isUnsent(result) || isAtStake(listed, result, (yield* select(getDeviceUniqueId)) ?? ''))
    yield* put(updateMissionResultForBackup(missionId, true, message, refusedVersion));
  else if ((yield* select(getCurrentMissionId)) === missionId) yield* put(changeCurrentMissionNotInListFlag(true));
}
