import { isEqual } from 'es-toolkit';

// A screen is drawn again when a selector gives another object, so equal answers have to be the same one.

/** The answer wherever there is no list. */
export const EMPTY_LIST = Object.freeze([]) as unknown as never[];

/**
 * Options of `createSelector` for what is chosen from many records: the old answer stays while the new one is equal, so
 * that a change of one record does not draw anew what is about others.
 */
export const KEEP_EQUAL = { memoizeOptions: { resultEqualityCheck: isEqual } };

type Id = number | string;

/** Finds a record without a walk through the list. */
export const indexById = <R extends { id: Id }>(records: R[]): ReadonlyMap<Id | null | undefined, R> => {
  // Runs after every change of a mission: a list of pairs would be made only to be thrown away.
  const index = new Map<Id, R>();
  for (const record of records) index.set(record.id, record);
  return index;
};
