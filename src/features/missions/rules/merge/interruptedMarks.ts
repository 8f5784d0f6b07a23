import { type MissionResult, MissionStatus } from '../../types';
import { interruptUploads } from './messages';

/** After a start nothing runs: a mark of running work means that it was interrupted. */
export const clearInterruptedMarks = <R extends MissionResult>(result: R): R => {
  const discussions = interruptUploads(result.discussions);
  const syncStatus = result.syncStatus === 'syncing' ? 'idle' : result.syncStatus;
  return !result.syncing && syncStatus === result.syncStatus && discussions === result.discussions
    ? result
    : { ...result, syncing: false, syncStatus, discussions };
};

/**
 * The way back of a step ends with its upload: a later refusal would lose the step and all that was entered since.
 * Nothing follows a completion, which needs its way back if it fails again.
 */
export const clearInterruptedStep = <R extends MissionResult>(running: R): R =>
  running.previousCopy && running.status !== MissionStatus.COMPLETED ? { ...running, previousCopy: null } : running;
