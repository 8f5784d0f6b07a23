import { difference, intersection, isEqual, omit, pick, union } from 'es-toolkit';
import type { ServerSortie, Sortie } from '../../types';
import { hasTakenOff } from './flightStatus';

type Field = keyof Sortie;

/** The fields of a flight that a post sends, apart from the answers. */
export const toFlightContent = (sortie: Sortie) =>
  omit(sortie, [
    ...(['id', 'unsavedId', 'modificationTime', 'formResponses'] as const),
    ...(['dirty', 'editedFields', 'seenNotes', 'takeOff', 'movedFrom'] as const),
  ]);

/** Pairs of fields that describe the same thing. An edit of one field counts as an edit of both. */
const PAIRS: [Field, Field][] = [
  ['pilotId', 'unlistedPilotId'],
  ['craftId', 'unlistedRpaId'],
  ['batterySetId', 'unlistedBatterySetId'],
  ['manualDuration', 'durationSource'],
];

const withPairs = (fields: Field[]) =>
  union(fields, PAIRS.filter((pair) => intersection(pair, fields).length > 0).flat());

const listChanges = (before: Sortie, after: Sortie): Field[] => {
  // `metaData` is not compared: merges keep all positions anyway.
  const names = Object.keys(omit(toFlightContent({ ...before, ...after }), ['metaData'])) as Field[];
  return withPairs(names.filter((name) => !isEqual(before[name] ?? null, after[name] ?? null)));
};

/** The fields of a flight that the server has not accepted yet. Undefined stands for the whole flight. */
export const getUnsentFlightFields = ({ dirty, editedFields }: Sortie): Field[] | undefined =>
  dirty ? editedFields : [];

/** For comparisons with the server, which keeps no order in lists and stores "Reconcile later" as null. */
export const toTold = (value: unknown) => (Array.isArray(value) ? value.length > 0 && new Set(value) : value) || null;

const withUnsentFields = (sortie: Sortie, editedFields: Field[] | undefined): Sortie => ({
  ...sortie,
  dirty: editedFields?.length !== 0,
  editedFields: editedFields?.length ? editedFields : undefined,
});

/** Puts the crew's edits over the server's copy of a flight. */
export const withEdits = (copy: Sortie, held: Sortie, edits: Field[]): Sortie =>
  withUnsentFields({ ...copy, ...pick(held, edits) }, edits);

const textOf = ({ notes }: Pick<Sortie, 'notes'>) => notes ?? '';

/** Notes which fields the crew has changed since `before`. Until the take-off the whole flight counts. */
export const noteEdits = (before: Sortie, after: Sortie, fields = listChanges(before, after)): Sortie => {
  if (!after.dirty) return after;
  const unsent = hasTakenOff(before) ? getUnsentFlightFields(before) : undefined;
  const seen = before.dirty ? before.seenNotes : undefined;
  const seenNotes = textOf(before) === textOf(after) ? seen : union(seen ?? [], [textOf(before)]);
  return { ...withUnsentFields(after, unsent && union(unsent, fields)), seenNotes };
};

/** Removes the marks of accepted edits. Fields that have changed since the flight was `sent` stay marked. */
export const withoutSentEdits = (sortie: Sortie, sent: Sortie): Sortie => {
  const changed = listChanges(sent, sortie);
  const unsent = intersection(getUnsentFlightFields(sortie) ?? changed, changed);
  return { ...withUnsentFields(sortie, unsent), seenNotes: unsent.includes('notes') ? [textOf(sent)] : undefined };
};

const linesOf = (text: string) => text.split('\n').filter(Boolean);

/**
 * Joins the notes that two crews have written to one flight without seeing each other's. Lines that either crew has
 * seen and deleted stay deleted, and no line appears twice.
 */
export const joinNotes = (held: Sortie, served: ServerSortie): Pick<Sortie, 'notes' | 'seenNotes'> => {
  const { notes, seenNotes: seen = [] } = held;
  const [own, theirs] = [held, served].map(textOf) as [string, string];
  const seenNotes = union([theirs], seen);
  if (own === theirs || seen.includes(theirs)) return { notes, seenNotes };
  const takenOut = difference(seen.flatMap(linesOf), linesOf(own));
  const added = difference(linesOf(own), linesOf(seen[0] ?? ''));
  return { notes: union(difference(linesOf(theirs), takenOut), added).join('\n'), seenNotes };
};
