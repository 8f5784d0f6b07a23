import { isEqual, isPlainObject, omit } from 'es-toolkit';
import type { Fields } from '../migrations';

/** The difference between an older and a newer value: a new value, changed fields or changed entries. */
export type Changes =
  { value: unknown } | { fields: { [name: string]: Changes }; gone?: string[] } | { entries: Entry[] };

/** A part of the newer list: entries of the older one as they are, one of them with changes, or a new one. */
type Entry = [first: number, count: number] | { from: number; changes: Changes } | { value: unknown };

export const NO_CHANGES: Changes = { fields: {} };

const isObject = (value: unknown) => typeof value === 'object' && value !== null;
/** The id by which an entry is found in the older list. An entry without an id is its own. */
const nameOf = (entry: unknown) => (isPlainObject(entry) && entry.id) || entry;

const found = new WeakMap<object, { old: object; changes: Changes | undefined }>();

/**
 * Compares two versions of a record, and remembers the result. Each write asks for all changes since the large file
 * was written, so most records have been compared before.
 */
const findInRecord = (old: object, record: object) => {
  const known = found.get(record);
  if (known?.old === old) return known.changes;
  const changes = findChanges(old, record);
  found.set(record, { old, changes });
  return changes;
};

const findInList = (old: unknown[], next: unknown[]): Changes | undefined => {
  const places = new Map(old.map((entry, i) => [nameOf(entry), i]));
  const entries: Entry[] = [];
  const keep = (place: number) => {
    const last = entries.at(-1);
    if (Array.isArray(last) && last[0] + last[1] === place) last[1]++;
    else entries.push([place, 1]);
  };
  for (const [i, value] of next.entries()) {
    // Any older entry would do, but the one from which this was made gives the fewest changes.
    const from = old[i] === value ? i : (places.get(nameOf(value)) ?? i);
    const source = old[from];
    if (from < old.length && source === value) keep(from);
    else if (isObject(source) && isObject(value)) {
      const changes = findInRecord(source, value);
      if (changes) entries.push({ from, changes });
      else keep(from);
    } else entries.push({ value: value ?? null });
  }
  return isEqual(entries, old.length > 0 ? [[0, old.length]] : []) ? undefined : { entries };
};

/**
 * Finds the changes between two values; undefined if both would be stored alike. Parts that are the same object are
 * skipped, which makes this fast for a state that the reducers have mostly left alone.
 */
export const findChanges = (old: unknown, next: unknown): Changes | undefined => {
  if (old === next) return undefined;
  if (Array.isArray(old) && Array.isArray(next)) return findInList(old, next);
  if (!isPlainObject(old) || !isPlainObject(next)) return { value: next };
  const changed = Object.entries(next).flatMap(([name, value]) => {
    const changes = value !== undefined && findChanges(old[name], value);
    return changes ? [[name, changes]] : [];
  });
  const gone = Object.keys(old).filter((name) => old[name] !== undefined && next[name] === undefined);
  if (gone.length > 0) return { fields: Object.fromEntries(changed), gone };
  return changed.length > 0 ? { fields: Object.fromEntries(changed) } : undefined;
};

const withEntries = (old: unknown[], entries: Entry[]) =>
  entries.flatMap((entry) => {
    if (Array.isArray(entry)) return old.slice(entry[0], entry[0] + entry[1]);
    return ['from' in entry ? withChanges(old[entry.from], entry.changes) : entry.value];
  });

/**
 * Applies changes to an older value. Unchanged parts stay the same objects, so that later changes can again be found
 * by a comparison with `old`.
 */
export const withChanges = (old: unknown, changes: Changes): unknown => {
  if ('entries' in changes) return withEntries(old as unknown[], changes.entries);
  if (!('fields' in changes)) return changes.value;
  const fields = old as Fields;
  const changed = Object.entries(changes.fields).map(([name, change]) => [name, withChanges(fields[name], change)]);
  return { ...omit(fields, changes.gone ?? []), ...Object.fromEntries(changed) };
};
