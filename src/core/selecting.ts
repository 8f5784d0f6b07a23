import { isEqual } from 'es-toolkit';

// A screen is drawn again when a selector returns another object. So equal results have to be the same object.

/** The result of a selector if there is no list. */
export const EMPTY_LIST = Object.freeze([]) as unknown as never[];

/**
 * Options for a `createSelector` that chooses from many records. The old result stays as long as the new one is equal,
 * so that a change of one record does not redraw what is about others.
 */
export const KEEP_EQUAL = { memoizeOptions: { resultEqualityCheck: isEqual } };

type Id = number | string;

/** Makes an index by id, which finds a record without a search through the list. */
export const indexById = <R extends { id: Id }>(records: R[]): ReadonlyMap<Id | null | undefined, R> => {
  // This runs after every change of a mission, so it does without a temporary list of pairs.
  const index = new Map<Id, R>();
  for (const record of records) index.set(record.id, record);
  return index;
};
