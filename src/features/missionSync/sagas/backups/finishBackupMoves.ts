import { omit } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { app } from '@/core/app';
import { logException } from '@/core/logging';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { deleteUnableToSyncMission, updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission, updateMissionByMissionId } from '@/features/missions/actions/list';
import { getMissionById } from '@/features/missions/selectors/list';
import { getBackupIsFlying, getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionResult } from '@/features/missions/types';
import { toBackupEntry } from '../../rules/backupCopy';

function* follow(backup: MissionResult, { missionId: sourceId, flights }: NonNullable<MissionResult['movingFrom']>) {
  const { id } = backup;
  // Without a list entry the crew could not go on until a refresh has succeeded.
  const source = yield* select(getMissionById, sourceId);
  if (source && !(yield* select(getMissionById, id)))
    yield* put(updateMissionByMissionId(sourceId, toBackupEntry(source, backup)));
  yield* put(updateFlightLogOnBackup(id, sourceId, flights));
  // This also removes the candidate of the source.
  yield* put(deleteUnableToSyncMission(sourceId));
  // The source's documentation stands in until the backup's has been downloaded, so that the crew keeps its
  // checklists. Its answers are left out, because they may be another crew's.
  const { [sourceId]: documentation, [id]: own } = yield* select(getServerDocumentation);
  if (documentation && !own)
    yield* put(getServerDocumentationSuccess(id, { ...documentation, missionDocumentation: { formResponses: {} } }));
  // The user may have left the backup running and opened another mission.
  if ((yield* select(getBackupIsFlying)) && (yield* select(getCurrentMissionId)) === sourceId)
    yield* put(selectMission(id));
}

/**
 * Moves what the other slices hold for the source to each new backup. The app may end before all state files are
 * written, so `movingFrom` stays in the working copy until then, and the next start repeats the move.
 */
export function* finishBackupMoves() {
  const moving = (yield* select(getMissionResultList)).filter(({ movingFrom }) => movingFrom);
  if (moving.length === 0) return;
  for (const backup of moving) if (backup.movingFrom) yield* call(follow, backup, backup.movingFrom);
  try {
    yield* call(app.flush);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:finishBackupMoves');
    return;
  }
  for (const { id } of moving) {
    const result = yield* select(getMissionResultById, id);
    if (result) yield* put(updateMissionResult(omit(result, ['movingFrom'])));
  }
}
