import type { MissionResult } from '../../types';

/** Removes the note of a failed sync, because the data has reached the server after all. */
export const withoutSyncFailure = <R extends MissionResult>(result: R): R =>
  result.syncStatus === 'failed'
    ? { ...result, syncStatus: 'idle', syncError: undefined, syncFailedAt: undefined, syncRetryCount: 0 }
    : result;
