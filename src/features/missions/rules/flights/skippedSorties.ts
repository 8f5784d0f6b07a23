import type { MissionResult, Sortie } from '../../types';

/** Removes the flights with a number and notes them, so that no merge brings them back. */
export const skipSorties = <R extends MissionResult>(result: R, number: Sortie['number']): R => {
  const gone = result.sorties.filter((sortie) => sortie.number === number);
  if (gone.length === 0) return result;
  return {
    ...result,
    sorties: result.sorties.filter((sortie) => sortie.number !== number),
    skippedSorties: [...(result.skippedSorties ?? []), ...gone.map(({ id, unsavedId }) => ({ id, unsavedId }))],
  };
};
