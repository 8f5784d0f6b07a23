import { pick } from 'es-toolkit';
import type { MissionResult, Sortie } from '../../types';
import { hasTakenOff } from './flightStatus';
import { findTwin } from './sortieTwins';

/**
 * Removes a flight and notes its ids, so that no merge brings it back. A flight that has taken off stays, because
 * another crew may have flown it in the meantime.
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
