import { pick } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { withoutOvertaking } from '@/features/documentation/rules/overtaken';
import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import { randomId } from '@/platform/randomId';
import type { Sortie } from '../../types';
import { sameInstant } from '../instants';
import { hasTakenOff } from './flightStatus';

type Named = { id?: number | null; unsavedId?: string | null };

/** The entry of the same flight, by the server's id or else by the device's. Never by its place: flights get skipped. */
export const findTwin = <S extends Named>(list: readonly S[], { id, unsavedId }: Named): S | undefined =>
  (id ? list.find((sortie) => sortie.id === id) : undefined) ??
  (unsavedId ? list.find((sortie) => sortie.unsavedId === unsavedId) : undefined);

export type OpenedFlight = Pick<Sortie, 'id' | 'unsavedId' | 'startTime'>;

/** What an open screen remembers of its flight. */
export const toOpened = (flight: OpenedFlight): OpenedFlight => pick(flight, ['id', 'unsavedId', 'startTime']);

/**
 * The flight for which a screen was opened. By now another device's may stand under its ids, or none: its take-off on this
 * device tells. Where no flight has that one either, it has been corrected.
 */
export const findOpened = (
  list: readonly Sortie[],
  { startTime, ...names }: Named & Pick<OpenedFlight, 'startTime'>,
): Sortie | undefined => {
  const twin = findTwin(list, names);
  if (!startTime || sameInstant(twin?.startTime, startTime)) return twin;
  return list.find((sortie) => sortie.takeOff && sameInstant(sortie.startTime, startTime)) ?? twin;
};

/** The flight that an open screen is about. Where that one has been removed, it is the one that is prepared in its place. */
export const findMeant = (list: readonly Sortie[], opened: OpenedFlight): Sortie | undefined => {
  const last = list.at(-1);
  return findOpened(list, opened) ?? (last && !hasTakenOff(last) ? last : undefined);
};

/** The flight under another id of the server's. What hangs on it knows it by the old one, and follows. */
export const withServerId = (sortie: Sortie, id: number): Sortie => ({
  ...sortie,
  id,
  ...(sortie.id && sortie.id !== id && { movedFrom: pick(sortie, ['id', 'unsavedId']) }),
});

/** The next post carries the flight with all its answers, also those that the server has had. */
export const toSendAgain = (sortie: Sortie): Sortie => ({
  ...sortie,
  formResponses: setAllNeedsSync(sortie.formResponses, true),
  dirty: true,
  editedFields: undefined,
});

/** For a flight that stands on the server anew, without the answers that were given here. */
export const withAnswersAgain = (sortie: Sortie): Sortie =>
  isEmpty(sortie.formResponses) ? sortie : toSendAgain(sortie);

/** As a flight that the server does not know yet. It is this crew's alone: its own answers count. */
export const asNew = (sortie: Sortie, unsavedId = randomId()): Sortie => ({
  ...toSendAgain({ ...sortie, formResponses: withoutOvertaking(sortie.formResponses) }),
  id: undefined,
  unsavedId,
  movedFrom: pick(sortie, ['id', 'unsavedId']),
  ...(sortie.takeOff && { takeOff: 'unsent' }),
});
