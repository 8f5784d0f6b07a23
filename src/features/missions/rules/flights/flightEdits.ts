import { difference, intersection, isEqual, omit, pick, union } from 'es-toolkit';
import type { ServerSortie, Sortie } from '../../types';
import { hasTakenOff } from './flightStatus';

type Field = keyof Sortie;

/** What a post carries of a flight, apart from the answers. */
export const toFlightContent = (sortie: Sortie) =>
  omit(sortie, [
    ...(['id', 'unsavedId', 'modificationTime', 'formResponses'] as const),
    ...(['dirty', 'editedFields', 'seenNotes', 'takeOff', 'movedFrom'] as const),
  ]);

/** Two fields that say one thing: an edit of the one is an edit of both. */
const PAIRS: [Field, Field][] = [
  ['pilotId', 'unlistedPilotId'],
  ['craftId', 'unlistedRpaId'],
  ['batterySetId', 'unlistedBatterySetId'],
  ['manualDuration', 'durationSource'],
];

const withPairs = (fields: Field[]) =>
  union(fields, PAIRS.filter((pair) => intersection(pair, fields).length > 0).flat());

const listChanges = (before: Sortie, after: Sortie): Field[] => {
  // Merges keep all positions.
  const names = Object.keys(omit(toFlightContent({ ...before, ...after }), ['metaData'])) as Field[];
  return withPairs(names.filter((name) => !isEqual(before[name] ?? null, after[name] ?? null)));
};

/** What of a flight the server has yet to accept; undefined for all of it. */
export const getUnsentFlightFields = ({ dirty, editedFields }: Sortie): Field[] | undefined =>
  dirty ? editedFields : [];

/** The server has no order in a list, and no word for "Reconcile later". */
export const toTold = (value: unknown) => (Array.isArray(value) ? value.length > 0 && new Set(value) : value) || null;

const withUnsentFields = (sortie: Sortie, editedFields: Field[] | undefined): Sortie => ({
  ...sortie,
  dirty: editedFields?.length !== 0,
  editedFields: editedFields?.length ? editedFields : undefined,
});

/** The server's copy of a flight with what the crew has changed of it. */
export const withEdits = (copy: Sortie, held: Sortie, edits: Field[]): Sortie =>
  withUnsentFields({ ...copy, ...pick(held, edits) }, edits);

const textOf = ({ notes }: Pick<Sortie, 'notes'>) => notes ?? '';

/** A flight `after` a change of the crew's. Until it has taken off, all of it is the crew's work. */
export const noteEdits = (before: Sortie, after: Sortie, fields = listChanges(before, after)): Sortie => {
  if (!after.dirty) return after;
  const unsent = hasTakenOff(before) ? getUnsentFlightFields(before) : undefined;
  const seen = before.dirty ? before.seenNotes : undefined;
  const seenNotes = textOf(before) === textOf(after) ? seen : union(seen ?? [], [textOf(before)]);
  return { ...withUnsentFields(after, unsent && union(unsent, fields)), seenNotes };
};

/** The server has accepted the flight as it was `sent`. */
export const withoutSentEdits = (sortie: Sortie, sent: Sortie): Sortie => {
  const changed = listChanges(sent, sortie);
  const unsent = intersection(getUnsentFlightFields(sortie) ?? changed, changed);
  return { ...withUnsentFields(sortie, unsent), seenNotes: unsent.includes('notes') ? [textOf(sent)] : undefined };
};

const linesOf = (text: string) => text.split('\n').filter(Boolean);

/**
 * Two crews may write notes to one flight, neither seeing the other's. Then both texts stand, but for the lines that either has
 * seen and taken out. However often they are joined, no line comes twice.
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
