import { pick } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { withoutTheirs } from '@/features/documentation/rules/overtaken';
import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import { randomId } from '@/platform/randomId';
import type { Sortie } from '../../types';
import { sameInstant } from '../instants';
import { hasTakenOff } from './flightStatus';

type Named = { id?: number | null; unsavedId?: string | null };

/**
 * Finds the same flight in a list, by the server's id or else by the device's text id. Its position in the list is no
 * help, because flights can be skipped.
 */
export const findTwin = <S extends Named>(list: readonly S[], { id, unsavedId }: Named): S | undefined =>
  (id ? list.find((sortie) => sortie.id === id) : undefined) ??
  (unsavedId ? list.find((sortie) => sortie.unsavedId === unsavedId) : undefined);

export type OpenedFlight = Pick<Sortie, 'id' | 'unsavedId' | 'startTime'>;

/** The fields by which an open screen finds its flight again. */
export const toOpened = (flight: OpenedFlight): OpenedFlight => pick(flight, ['id', 'unsavedId', 'startTime']);

/**
 * Finds the flight for which a screen was opened. A merge may have given its ids to another device's flight, so the
 * take-off time decides. If no flight has that time, the office has corrected it, and the ids count.
 */
export const findOpened = (
  list: readonly Sortie[],
  { startTime, ...names }: Named & Pick<OpenedFlight, 'startTime'>,
): Sortie | undefined => {
  const twin = findTwin(list, names);
  if (!startTime || sameInstant(twin?.startTime, startTime)) return twin;
  return list.find((sortie) => sortie.takeOff && sameInstant(sortie.startTime, startTime)) ?? twin;
};

/** The flight that an open screen is about. If it has been removed, the one that is prepared in its place. */
export const findMeant = (list: readonly Sortie[], opened: OpenedFlight): Sortie | undefined => {
  const last = list.at(-1);
  return findOpened(list, opened) ?? (last && !hasTakenOff(last) ? last : undefined);
};

/** Gives a flight a new server id and notes the old ids in `movedFrom`, so that its files can follow. */
export const withServerId = (sortie: Sortie, id: number): Sortie => ({
  ...sortie,
  id,
  ...(sortie.id && sortie.id !== id && { movedFrom: pick(sortie, ['id', 'unsavedId']) }),
});

/** Marks the whole flight as unsent, with all its answers, even those that the server has had. */
export const toSendAgain = (sortie: Sortie): Sortie => ({
  ...sortie,
  formResponses: setAllNeedsSync(sortie.formResponses, true),
  dirty: true,
  editedFields: undefined,
});

/** Marks a flight as unsent if it has answers, for a server that has stored it again without them. */
export const withAnswersAgain = (sortie: Sortie): Sortie =>
  isEmpty(sortie.formResponses) ? sortie : toSendAgain(sortie);

/**
 * Turns a flight into one that the server does not know yet. It belongs to this crew alone, so answers from other
 * devices no longer compete with its own.
 */
export const asNew = (sortie: Sortie, unsavedId = randomId()): Sortie => ({
  ...toSendAgain({ ...sortie, formResponses: withoutTheirs(sortie.formResponses) }),
  id: undefined,
  unsavedId,
  movedFrom: pick(sortie, ['id', 'unsavedId']),
  ...(sortie.takeOff && { takeOff: 'unsent' }),
});
