import { call } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { startSyncMissionById } from './startSyncMissionById';

/** Syncs a mission for callers that go on in any case. The user sees a failure in the mission itself. */
export function* syncAndReport(missionId: number) {
  const { success, accessDenied, error } = yield* call(startSyncMissionById, missionId);
  if (!success && !accessDenied) yield* call(logMessage, error, Severity.Warning);
}
