import type { Organisation } from '../types';

type Id = number | null | undefined;

/**
 * The organisation to select first: the user's default, otherwise the personal one, otherwise the first in the list.
 */
export const findInitialOrganisation = (
  defaultId: Id,
  personalId: Id,
  organisations: Pick<Organisation, 'id'>[],
): number | undefined => {
  const ids = organisations.map(({ id }) => id);
  return [defaultId, personalId].find((id): id is number => ids.includes(id as number)) ?? ids[0];
};
