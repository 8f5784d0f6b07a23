import type { Organisation } from '../types';

type Id = number | null | undefined;

/** The one to begin with: the user's default, else the personal one, else the first. */
export const findInitialOrganisation = (
  defaultId: Id,
  personalId: Id,
  organisations: Pick<Organisation, 'id'>[],
): number | undefined => {
  const ids = organisations.map(({ id }) => id);
  return [defaultId, personalId].find((id): id is number => ids.includes(id as number)) ?? ids[0];
};
