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
import { hasFirstLanding, isBroughtBack, isSameTakeOff, isWipedOut, type Traffic } from './flightGuesses';

const UNLISTED_IDS = ['unlistedPilotId', 'unlistedRpaId', 'unlistedBatterySetId'];

/** An id left out of the next post keeps what the server has; null would clear it. */
const prepareNewSortie = (served: ServerSortie): Sortie =>
  omitBy(prepareSortie(served), (value, key) => value === null && UNLISTED_IDS.includes(key)) as Sortie;

type Meeting = Traffic & {
  /** Flights that the device has removed. */
  skipped: MissionResult['skippedSorties'];
  /** Where the crew is. */
  step: MissionResult['missionStep'];
  /** The working copy can still be posted: what has been lost there is sent again. */
  isOpen: boolean;
  /** All of the working copy goes into another mission. */
  isForBackup: boolean;
};

/** A flight whose number an earlier one has takes the next that is free. */
const withDistinctNumbers = (sorties: Sortie[]) => {
  const taken = new Set<number>();
  return sorties.map((sortie) => {
    const next = taken.has(sortie.number) ? { ...sortie, number: Math.max(...taken) + 1 } : sortie;
    taken.add(next.number);
    return next;
  });
};

/**
 * Two devices may take off with the same planned flight, each without knowing of the other: then it has become two. Where both
 * have started the timer of one flight, the earlier take-off counts.
 */
const withTakeOff = (held: Sortie, server: ServerSortie[]): Sortie => {
  const twin = held.takeOff && held.startTime ? findTwin(server, held) : undefined;
  if (!twin) return held;
  if (!twin.startTime) return { ...held, takeOff: 'unsent' };
  if (!isSameTakeOff(twin, held)) return asNew(held);
  const startTime = held.takeOff === 'unsent' ? earlierOf(held.startTime, twin.startTime) : held.startTime;
  return { ...held, takeOff: 'sent', startTime };
};

const listPositions = ({ metaData }: Pick<Sortie, 'metaData'>) =>
  (metaData ?? []).flatMap(({ sortieUserTimePlaces }) => sortieUserTimePlaces ?? []);

export const countPositions = (flight: Pick<Sortie, 'metaData'>): number => listPositions(flight).length;

const toPlace = ({ time, latitude, longitude }: SortieUserTimePlace) =>
  `${Math.trunc(Date.parse(time) / 1000)} ${latitude} ${longitude}`;

/** Positions are only ever added. So the longer copy of a track is the whole one, unless two devices have recorded. */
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

/** What was recorded after the landing that counts is no part of the track. */
export const trackUntil = ({ metaData }: Pick<Sortie, 'metaData'>, endTime: string | null | undefined) =>
  metaData?.map((entry) => ({
    ...entry,
    sortieUserTimePlaces: entry.sortieUserTimePlaces?.filter(({ time }) => !isLater(time, endTime)),
  }));

/** Where another crew has landed the flight, this device may have recorded on, such as the pilot's way home. */
const withTrackToLanding = (held: Sortie, { status, endTime }: ServerSortie): Sortie =>
  held.metaData && isInTheAir(held) && hasLanded({ status }) && endTime
    ? { ...held, metaData: trackUntil(held, endTime) }
    : held;

const isFlownByOthers = (served: ServerSortie, held: Sortie) => hasTakenOff(served) && !hasTakenOff(held);

/** The server's answers with those that wait here. Who has flown the flight has answered for it. */
const mergeAnswers = (held: Sortie, served: ServerSortie): FormResponsesByStep => {
  const sent = toSentAnswers(served.formResponses);
  if (isFlownByOthers(served, held)) return isEmpty(sent) ? setAllNeedsSync(held.formResponses, false) : sent;
  return isEmpty(sent) ? held.formResponses : joinAnswers(filterFormResponsesForSync(held.formResponses), sent);
};

/** With the server's fields, but for those that it does not tell. */
const asOnServer = (held: Sortie, served: ServerSortie): Sortie => {
  const { metaData, unsavedId } = held;
  const formResponses = mergeAnswers(held, served);
  return { ...withServerId(held, served.id), ...prepareSortie(served), formResponses, metaData, unsavedId };
};

/** With the server's fields, but for what the crew has changed here. Nobody takes off after the landing. */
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

/** A flight never goes back. The server may only lack a landing that is still to be sent. */
const isSetBack = (served: ServerSortie, held: Sortie) =>
  isBehind(served, held) && !(hasTakenOff(served) && getUnsentFlightFields(held)?.includes('status'));

/** A flight that both have. */
const mergeSortie = (held: Sortie, served: ServerSortie, meeting: Meeting): Sortie => {
  const whole = withWholeTrack(withTrackToLanding(held, served), served);
  if (isFlownByOthers(served, held)) return asOnServer(whole, served);
  const isNewer = isLater(served.modificationTime, held.modificationTime) && !isSetBack(served, held);
  const merged = withProgress(isNewer ? followServer(whole, served) : whole, served);
  if (!meeting.isOpen) return merged;
  if (isSetBack(served, held)) return toSendAgain(merged);
  return held.id === served.id ? merged : withAnswersAgain(merged);
};

/** Holds back what would replace others' answers unseen. Who has flown the flight has answered for it. */
const withOvertakenAnswers = (merged: Sortie, held: Sortie, served: ServerSortie): Sortie => {
  if (isFlownByOthers(served, held)) return merged;
  const sent = toSentAnswers(served.formResponses);
  return { ...merged, formResponses: mergeOvertaken(merged.formResponses, held.formResponses, sent) };
};

/** A flight that the server lacks. One that it had has been removed by others, unless this device has a part in it. */
const keepMissing = (held: Sortie, isLast: boolean, meeting: Meeting): Sortie | [] => {
  if (meeting.isForBackup || !held.id) return held;
  const isCurrent = isLast && isAtFlight(meeting.step) && !meeting.isOver;
  const isChanged = hasTakenOff(held) && (held.dirty || hasUnsentAnswers(held.formResponses));
  if (!isWipedOut(held, meeting) && !isCurrent && !isChanged) return [];
  // It is known by this time that the server has had it once, should another post bring it back.
  return asNew({ ...held, modificationTime: held.modificationTime ?? meeting.storedAt }, held.unsavedId);
};

/**
 * The server's flights in its order, then those that only the device knows, numbered on. The flight that the crew has not
 * finished stays last.
 */
export const mergeSorties = (server: ServerSortie[], local: Sortie[], meeting: Meeting): Sortie[] => {
  const held = local.map((sortie) => withTakeOff(sortie, server));
  const left = new Set(held);
  const take = (served: ServerSortie) => {
    const twin = findTwin([...left], served);
    const back = [...left].find((one) => !findTwin(server, one) && isBroughtBack(served, one));
    // This device's post may have put its flight in the place of another crew's after all.
    const found = back?.takeOff && twin && !sameInstant(twin.startTime, served.startTime) ? back : (twin ?? back);
    if (found) left.delete(found);
    return found;
  };
  const merged = server
    // One that was only being prepared here may have been flown elsewhere since.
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
