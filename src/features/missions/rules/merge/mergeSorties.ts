import { omitBy, sortBy } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { mergeOvertaken } from '@/features/documentation/rules/overtaken';
import {
  filterFormResponsesForSync,
  hasUnsentAnswers,
  joinAnswers,
  setAllNeedsSync,
  toSentAnswers,
} from '@/features/documentation/rules/unsentAnswers';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { MissionResult, ServerSortie, Sortie, SortieUserTimePlace } from '../../types';
import { prepareSortie } from '../conversion';
import { isAtFlight, keepCurrentLast } from '../flights/currentFlight';
import { getUnsentFlightFields, joinNotes, withEdits } from '../flights/flightEdits';
import { hasLanded, hasTakenOff, isBehind, isInTheAir } from '../flights/flightStatus';
import { asNew, findTwin, toSendAgain, withAnswersAgain, withServerId } from '../flights/sortieTwins';
import { earlierOf, isLater, sameInstant } from '../instants';
import {
  hasFirstLanding,
  isBroughtBack,
  isReplaced,
  isSameTakeOff,
  isWipedOut,
  type PostHistory,
} from './flightGuesses';

const UNLISTED_IDS = ['unlistedPilotId', 'unlistedRpaId', 'unlistedBatterySetId'];

/**
 * Makes the working copy of a flight that is new on this device. Missing ids of unlisted entries are left out, because
 * null in the next post would clear them on the server.
 */
const prepareNewSortie = (served: ServerSortie): Sortie =>
  omitBy(prepareSortie(served), (value, key) => value === null && UNLISTED_IDS.includes(key)) as Sortie;

type Meeting = PostHistory & {
  skipped: MissionResult['skippedSorties'];
  step: MissionResult['missionStep'];
  /** Whether the working copy can still be posted. What the server has lost is then sent again. */
  isOpen: boolean;
  /** Whether all of the working copy goes into a backup. */
  isForBackup: boolean;
};

/** Gives a flight the next free number if an earlier one in the list has the same number. */
const withDistinctNumbers = (sorties: Sortie[]) => {
  const taken = new Set<number>();
  return sorties.map((sortie) => {
    const next = taken.has(sortie.number) ? { ...sortie, number: Math.max(...taken) + 1 } : sortie;
    taken.add(next.number);
    return next;
  });
};

/**
 * Two devices may take off with the same planned flight, neither knowing of the other. It then becomes two flights. If
 * both have only started a timer for the same flight, the earlier take-off counts.
 */
const withTakeOff = (held: Sortie, server: ServerSortie[], meeting: Meeting): Sortie => {
  const twin = held.takeOff && held.startTime ? findTwin(server, held) : undefined;
  if (!twin) return held;
  if (!twin.startTime) return { ...held, takeOff: 'unsent' };
  if (!isSameTakeOff(twin, held) || isReplaced(twin, held, meeting)) return asNew(held);
  const startTime = held.takeOff === 'unsent' ? earlierOf(held.startTime, twin.startTime) : held.startTime;
  return { ...held, takeOff: 'sent', startTime };
};

const listPositions = ({ metaData }: Pick<Sortie, 'metaData'>) =>
  (metaData ?? []).flatMap(({ sortieUserTimePlaces }) => sortieUserTimePlaces ?? []);

export const countPositions = (flight: Pick<Sortie, 'metaData'>): number => listPositions(flight).length;

const toPlace = ({ time, latitude, longitude }: SortieUserTimePlace) =>
  `${Math.trunc(Date.parse(time) / 1000)} ${latitude} ${longitude}`;

/**
 * Joins the recorded positions of both copies. Positions are only ever added, so the longer copy already has them all,
 * unless two devices have recorded the flight.
 */
const withWholeTrack = (held: Sortie, served: ServerSortie): Sortie => {
  const [shorter, longer] = sortBy([served, held], [countPositions]) as [Sortie, Sortie];
  const known = new Set(listPositions(longer).map(toPlace));
  const others = listPositions(shorter).filter((position) => !known.has(toPlace(position)));
  const [first, ...rest] = longer.metaData ?? [];
  if (!first || others.length === 0) return longer === held ? held : { ...held, metaData: longer.metaData };
  const sortieUserTimePlaces = sortBy(
    [...(first.sortieUserTimePlaces ?? []), ...others],
    [({ time }) => Date.parse(time)],
  );
  return { ...held, metaData: [{ ...first, sortieUserTimePlaces }, ...rest] };
};

/** The track without the positions that were recorded after `endTime`, the landing that counts. */
export const trackUntil = ({ metaData }: Pick<Sortie, 'metaData'>, endTime: string | null | undefined) =>
  metaData?.map((entry) => ({
    ...entry,
    sortieUserTimePlaces: entry.sortieUserTimePlaces?.filter(({ time }) => !isLater(time, endTime)),
  }));

/**
 * Cuts the track at the landing if another crew has landed the flight. This device may have gone on recording, for
 * example the pilot's way home.
 */
const withTrackToLanding = (held: Sortie, { status, endTime }: ServerSortie): Sortie =>
  held.metaData && isInTheAir(held) && hasLanded({ status }) && endTime
    ? { ...held, metaData: trackUntil(held, endTime) }
    : held;

const isFlownByOthers = (served: ServerSortie, held: Sortie) => hasTakenOff(served) && !hasTakenOff(held);

/** Joins the server's answers with the unsent ones. If another crew has flown the flight, only its own count. */
const mergeAnswers = (held: Sortie, served: ServerSortie): FormResponsesByStep => {
  const sent = toSentAnswers(served.formResponses);
  if (isFlownByOthers(served, held)) return isEmpty(sent) ? setAllNeedsSync(held.formResponses, false) : sent;
  return isEmpty(sent) ? held.formResponses : joinAnswers(filterFormResponsesForSync(held.formResponses), sent);
};

/** Takes the server's fields, but keeps the track and the text id, which the server does not send. */
const asOnServer = (held: Sortie, served: ServerSortie): Sortie => {
  const { metaData, unsavedId } = held;
  const formResponses = mergeAnswers(held, served);
  return { ...withServerId(held, served.id), ...prepareSortie(served), formResponses, metaData, unsavedId };
};

/**
 * Takes the server's fields, but keeps what the crew has changed here. If the server's take-off is later than the
 * landing made here, the flight stays as it is.
 */
const followServer = (held: Sortie, served: ServerSortie): Sortie => {
  const edits = getUnsentFlightFields(held);
  const notes = !edits || edits.includes('notes') ? joinNotes(held, served) : {};
  if (!edits || (edits.includes('endTime') && isLater(served.startTime, held.endTime))) return { ...held, ...notes };
  return { ...withEdits(asOnServer(held, served), held, edits), ...notes };
};

const withProgress = (held: Sortie, served: ServerSortie): Sortie => {
  const { status, endTime } = served;
  const next = withServerId(held, served.id);
  return hasFirstLanding(served, held) ? { ...next, status, endTime } : next;
};

/**
 * Whether the server has gone back to an earlier stage of the flight, as after another device's late post. If it only
 * lacks a landing that is still to be sent, it has not.
 */
const isSetBack = (served: ServerSortie, held: Sortie) =>
  isBehind(served, held) && !(hasTakenOff(served) && getUnsentFlightFields(held)?.includes('status'));

const mergeSortie = (held: Sortie, served: ServerSortie, meeting: Meeting): Sortie => {
  const whole = withWholeTrack(withTrackToLanding(held, served), served);
  if (isFlownByOthers(served, held)) return asOnServer(whole, served);
  const isNewer = isLater(served.modificationTime, held.modificationTime) && !isSetBack(served, held);
  const merged = withProgress(isNewer ? followServer(whole, served) : whole, served);
  if (!meeting.isOpen) return merged;
  if (isSetBack(served, held)) return toSendAgain(merged);
  return held.id === served.id ? merged : withAnswersAgain(merged);
};

/**
 * Holds back unsent answers that would replace another device's answers before the crew has seen them. If another crew
 * has flown the flight, its answers count anyway.
 */
const withOvertakenAnswers = (merged: Sortie, held: Sortie, served: ServerSortie): Sortie => {
  if (isFlownByOthers(served, held)) return merged;
  const sent = toSentAnswers(served.formResponses);
  return { ...merged, formResponses: mergeOvertaken(merged.formResponses, held.formResponses, sent) };
};

/**
 * Decides about a flight that the server lacks. If the server had it before, others have removed it. It then stays
 * only if it was flown here, holds unsent work or is the one that the crew is at.
 */
const keepMissing = (held: Sortie, isLast: boolean, meeting: Meeting): Sortie | [] => {
  if (meeting.isForBackup || !held.id) return held;
  const isCurrent = isLast && isAtFlight(meeting.step) && !meeting.isOver;
  const isChanged = hasTakenOff(held) && (held.dirty || hasUnsentAnswers(held.formResponses));
  if (!isWipedOut(held, meeting) && !isCurrent && !isChanged) return [];
  // `modificationTime` shows that the server has had the flight once, in case another post brings it back.
  return asNew({ ...held, modificationTime: held.modificationTime ?? meeting.storedAt }, held.unsavedId);
};

/**
 * Merges both lists of flights: the server's in its order, then those that only the device has, with the next numbers.
 * The flight that the crew has not finished stays last.
 */
export const mergeSorties = (server: ServerSortie[], local: Sortie[], meeting: Meeting): Sortie[] => {
  const held = local.map((sortie) => withTakeOff(sortie, server, meeting));
  const left = new Set(held);
  const take = (served: ServerSortie) => {
    const twin = findTwin([...left], served);
    const back = [...left].find((one) => !findTwin(server, one) && isBroughtBack(served, one));
    // The ids are those of another crew's flight, but the take-off is that of this device's own: its post has replaced
    // the other flight after all.
    const found = back?.takeOff && twin && !sameInstant(twin.startTime, served.startTime) ? back : (twin ?? back);
    if (found) left.delete(found);
    return found;
  };
  const merged = server
    // A flight that was skipped here is left out, unless another crew has flown it since.
    .filter((served) => hasTakenOff(served) || !findTwin(meeting.skipped ?? [], served))
    .map((served) => {
      const found = take(served);
      return found
        ? withOvertakenAnswers(mergeSortie(found, served, meeting), found, served)
        : prepareNewSortie(served);
    });
  const listed = withDistinctNumbers(merged);
  const highest = Math.max(0, ...listed.map(({ number }) => number));
  const added = [...left]
    .flatMap((sortie) => keepMissing(sortie, sortie === held.at(-1), meeting))
    .map((sortie, i) => ({ ...sortie, number: highest + 1 + i }));
  return keepCurrentLast([...listed, ...added], held, meeting.step);
};
