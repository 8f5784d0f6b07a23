import type { MissionResult } from '../../types';

/** For a copy whose data has reached the server all the same. */
export const withoutSyncFailure = <R extends MissionResult>(result: R): R =>
  result.syncStatus === 'failed'
    ? { ...result, syncStatus: 'idle', syncError: undefined, syncFailedAt: undefined, syncRetryCount: 0 }
    : result;
