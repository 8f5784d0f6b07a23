import { call } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { startSyncMissionById } from './startSyncMissionById';

/** For those who go on in any case: the mission itself tells the user of a failure. */
export function* syncAndReport(missionId: number) {
  const { success, accessDenied, error } = yield* call(startSyncMissionById, missionId);
  if (!success && !accessDenied) yield* call(logMessage, error, Severity.Warning);
}
