import { type MissionResult, MissionStatus } from '../../types';
import { interruptUploads } from './messages';

/** Removes the marks of running work. Nothing runs right after the app has started, so that work was interrupted. */
export const clearInterruptedMarks = <R extends MissionResult>(result: R): R => {
  const discussions = interruptUploads(result.discussions);
  const syncStatus = result.syncStatus === 'syncing' ? 'idle' : result.syncStatus;
  return !result.syncing && syncStatus === result.syncStatus && discussions === result.discussions
    ? result
    : { ...result, syncing: false, syncStatus, discussions };
};

/**
 * Removes `previousCopy`, the state to which the mission returns if the server refuses a step. After a restart, that
 * would lose what the crew has entered since. Only a completion keeps it, because nothing is entered after it.
 */
export const clearInterruptedStep = <R extends MissionResult>(running: R): R =>
  running.previousCopy && running.status !== MissionStatus.COMPLETED ? { ...running, previousCopy: null } : running;
