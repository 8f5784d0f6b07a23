import type { MissionResult } from '../../types';
import { interruptUploads } from './messages';

/** After a start nothing runs: a mark of running work means that it was interrupted. */
export const clearInterruptedMarks = <R extends MissionResult>(result: R): R => {
  const discussions = interruptUploads(result.discussions);
  const syncStatus = result.syncStatus === 'syncing' ? 'idle' : result.syncStatus;
  return !result.syncing && syncStatus === result.syncStatus && discussions === result.discussions
    ? result
    : { ...result, syncing: false, syncStatus, discussions };
};
