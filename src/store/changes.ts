import { isPlainObject } from 'es-toolkit';
import type { Fields } from './migrations';

type Run = [first: number, count: number];

/** How a value comes from an older one: it is the same (0), new, or made field by field or entry by entry. */
export type Changes = 0 | { value: unknown } | { fields: { [name: string]: Changes } } | { entries: Entry[] };
type Entry = Run | { value: unknown };

const entriesOf = (old: unknown[], next: unknown[]): Entry[] => {
  const places = new Map(old.map((entry, i) => [entry, i]));
  const entries: Entry[] = [];
  for (const value of next) {
    const place = places.get(value);
    const last = entries.at(-1);
    if (place === undefined) entries.push({ value: value ?? null });
    else if (Array.isArray(last) && last[0] + last[1] === place) last[1]++;
    else entries.push([place, 1]);
  }
  return entries;
};

/** Goes by identity, which the reducers keep for what they leave alone. */
export const findChanges = (old: unknown, next: unknown): Changes => {
  if (old === next) return 0;
  if (Array.isArray(old) && Array.isArray(next)) return { entries: entriesOf(old, next) };
  if (!isPlainObject(old) || !isPlainObject(next)) return { value: next };
  const given = Object.entries(next).filter(([, value]) => value !== undefined);
  return { fields: Object.fromEntries(given.map(([name, value]) => [name, findChanges(old[name], value)])) };
};

export const withChanges = (old: unknown, changes: Changes): unknown => {
  if (changes === 0) return old;
  if ('entries' in changes)
    return changes.entries.flatMap((entry) =>
      Array.isArray(entry) ? (old as unknown[]).slice(entry[0], entry[0] + entry[1]) : [entry.value],
    );
  if (!('fields' in changes)) return changes.value;
  const fields = Object.entries(changes.fields);
  return Object.fromEntries(fields.map(([name, change]) => [name, withChanges((old as Fields)[name], change)]));
};

/** The file beside a large one that holds what has changed since that was written. */
export const changesFileOf = (name: string) => `${name}-changes`;
