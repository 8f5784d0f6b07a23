import { intersection, isEqual, omit, union } from 'es-toolkit';
import type { Sortie } from '../../types';
import { hasTakenOff } from './flightStatus';

type Field = keyof Sortie;

/** What a post carries of a flight, apart from the answers. */
export const toFlightContent = (sortie: Sortie) =>
  omit(sortie, [
    ...(['id', 'unsavedId', 'modificationTime', 'formResponses'] as const),
    ...(['dirty', 'editedFields', 'takeOff', 'movedFrom'] as const),
  ]);

/** Two fields that say one thing: an edit of the one is an edit of both. */
const PAIRS: [Field, Field][] = [
  ['pilotId', 'unlistedPilotId'],
  ['craftId', 'unlistedRpaId'],
  ['batterySetId', 'unlistedBatterySetId'],
  ['manualDuration', 'durationSource'],
];

const listChanges = (before: Sortie, after: Sortie): Field[] => {
  // Merges keep all positions.
  const names = Object.keys(omit(toFlightContent({ ...before, ...after }), ['metaData'])) as Field[];
  const changed = names.filter((name) => !isEqual(before[name] ?? null, after[name] ?? null));
  return union(changed, PAIRS.filter((pair) => intersection(pair, changed).length > 0).flat());
};

/** What of a flight the server has yet to accept; undefined for all of it. */
export const getUnsentFlightFields = ({ dirty, editedFields }: Sortie): Field[] | undefined =>
  dirty ? editedFields : [];

const withUnsentFields = (sortie: Sortie, editedFields: Field[] | undefined): Sortie => ({
  ...sortie,
  dirty: editedFields?.length !== 0,
  editedFields: editedFields?.length ? editedFields : undefined,
});

/** A flight `after` a change of the crew's. Until it has taken off, all of it is the crew's work. */
export const noteEdits = (before: Sortie, after: Sortie, fields = listChanges(before, after)): Sortie => {
  if (!after.dirty) return after;
  const unsent = hasTakenOff(before) ? getUnsentFlightFields(before) : undefined;
  return withUnsentFields(after, unsent && union(unsent, fields));
};

/** The server has accepted the flight as it was `sent`. */
export const withoutSentEdits = (sortie: Sortie, sent: Sortie): Sortie => {
  const changed = listChanges(sent, sortie);
  return withUnsentFields(sortie, intersection(getUnsentFlightFields(sortie) ?? changed, changed));
};
