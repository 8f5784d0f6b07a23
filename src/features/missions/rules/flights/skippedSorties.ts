import { pick } from 'es-toolkit';
import type { MissionResult, Sortie } from '../../types';
import { hasTakenOff } from './flightStatus';
import { findTwin } from './sortieTwins';

/**
 * Removes the flight, whose number a merge may have changed, and notes it, so that no merge brings it back. One that has taken off
 * stays: another crew may have flown it since.
 */
export const skipSorties = <R extends MissionResult>(result: R, skipped: Sortie): R => {
  const gone = findTwin(result.sorties, skipped);
  if (!gone || hasTakenOff(gone)) return result;
  return {
    ...result,
    sorties: result.sorties.filter((sortie) => sortie !== gone),
    skippedSorties: [...(result.skippedSorties ?? []), pick(gone, ['id', 'unsavedId'])],
  };
};
