import { isEqual } from 'es-toolkit';
import { hasUnsentAnswers } from '@/features/documentation/rules/unsentAnswers';
import type { DisplayableMission, MissionResult, ServerSortie, Sortie } from '../../types';
import { prepareSortie } from '../conversion';
import { hasLanded, hasTakenOff } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { isLater, millisecondsBetween, sameInstant } from '../instants';
import { hasOtherDevices } from '../primaryDevice';
import { hasSentEnd } from './unsent';

// Several devices and the office write one list of flights. Each post replaces the whole of it, so that one that was long on
// its way undoes what came after it. No field tells what has happened to a flight: all that is guessed about it stands here.

export type Traffic = {
  /** Other devices have flown the mission too, and may still post. */
  isShared: boolean;
  /**
   * This device has sent the mission's end, and no other has ended it since: what is missing or different there is the office's
   * doing.
   */
  isOver: boolean;
  /** When the server's copy of the mission was stored. */
  storedAt: string | undefined;
};

export const toTraffic = (
  mission: Pick<DisplayableMission, 'devices' | 'actualEndTime' | 'modificationTime'>,
  local: MissionResult,
  deviceIdentifier: string,
): Traffic => {
  const isShared = hasOtherDevices(mission, deviceIdentifier);
  const isEndedElsewhere = isShared && !sameInstant(mission.actualEndTime, local.actualEndTime);
  return { isShared, isOver: hasSentEnd(local) && !isEndedElsewhere, storedAt: mission.modificationTime };
};

const MINUTE = 60_000;

/** From the look that comes before a post until the server has stored the post, at the latest. */
const POST_TIME = 5 * MINUTE;

/** Whether a post that another device built without the flight, as it is here, can have brought what was stored then. */
const canHaveCrossed = (storedAt: string | undefined, { modificationTime }: Sortie) =>
  millisecondsBetween(modificationTime, storedAt) < POST_TIME;

const flownBy = ({ pilotId, craftId, unlistedPilotId = null, unlistedRpaId = null }: Sortie) => [
  pilotId,
  craftId,
  unlistedPilotId,
  unlistedRpaId,
];

type Times = Partial<Pick<Sortie, 'startTime' | 'endTime'>>;

const isAfter = ({ startTime }: Times, { endTime }: Times) => Boolean(endTime) && isLater(startTime, endTime);
const isApart = (one: Times, other: Times) => isAfter(one, other) || isAfter(other, one);

/** Two timers for one flight: the second was started within a minute, and before the first was stopped. */
const isOneFlight = (one: Times, other: Times) =>
  !isApart(one, other) && Math.abs(millisecondsBetween(one.startTime, other.startTime)) < MINUTE;

/** One RPA cannot fly twice at once. */
const isSameRpaInTheAir = (served: ServerSortie, held: Sortie): boolean => {
  const [theirs, ours] = [prepareSortie(served), held].map(({ craftId, unlistedRpaId }) => craftId || unlistedRpaId);
  return Boolean(ours) && theirs === ours && !isApart(served, held);
};

/**
 * One flight, or two that took off with one plan? Another time is the server's coarser form, or a correction once it has
 * accepted the take-off: that leaves the landing, the RPA or who flew. Another device may also have put its own flight in this
 * one's place.
 */
export const isSameTakeOff = (served: ServerSortie, held: Sortie, { isShared, isOver }: Traffic): boolean => {
  if (sameInstant(served.startTime, held.startTime)) return true;
  const isFlownAlike = isEqual(flownBy(prepareSortie(served)), flownBy(held));
  const hasSameEnd = Boolean(served.endTime) && sameInstant(served.endTime, held.endTime);
  if (held.takeOff === 'sent')
    return !isShared || isOver || hasSameEnd || isFlownAlike || isSameRpaInTheAir(served, held);
  return isFlownAlike && isOneFlight(served, held);
};

type InstantFlight = Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>;
const toTimes = ({ actualStartTime, actualEndTime }: InstantFlight): Times => ({
  startTime: actualStartTime,
  endTime: actualEndTime,
});

/** An instant mission is its own flight, of one pilot. */
export const isSameInstantFlight = (served: InstantFlight, held: InstantFlight): boolean =>
  sameInstant(served.actualStartTime, held.actualStartTime) || isOneFlight(toTimes(served), toTimes(held));

const enteredOf = ({ manualDuration = null, notes = null }: Sortie | ServerSortie) => [manualDuration, notes];

/**
 * Brought back under another id? A post names a flight by the server's id alone. If that has been wiped out meanwhile, the
 * server takes the flight for a new one. Its take-off tells, or what was entered of a flight that was added afterwards.
 */
export const isBroughtBack = (served: ServerSortie, held: Sortie): boolean =>
  Boolean(held.id ?? held.modificationTime) &&
  [served, held].every(hasTakenOff) &&
  sameInstant(served.startTime, held.startTime) &&
  (Boolean(served.startTime) || isEqual(enteredOf(served), enteredOf(held)));

/** The server's entry of a flight, also under another id. */
export const findServed = (sorties: ServerSortie[], held: Sortie): ServerSortie | undefined =>
  findTwin(sorties, held) ?? sorties.find((served) => isBroughtBack(served, held));

/** Which one in a reply that has no text ids? Each keeps the number with which it was sent. */
export const findByNumber = (reply: ServerSortie[], held: Sortie[], sentNumber: number | undefined) =>
  reply.find((served) => served.number === sentNumber && !held.some(({ id }) => id === served.id));

/** Wiped out by a late post, or removed by the office? Who has flown it sends it again in the first case. */
export const isWipedOut = (held: Sortie, { isShared, isOver, storedAt }: Traffic): boolean =>
  Boolean(held.takeOff) && (!isOver || (isShared && canHaveCrossed(storedAt, held)));

/**
 * Wiped out by this device's own post, on whose way a refresh had brought it? Who has flown it may take it for removed by the
 * office. One in the air is sent again by its crew, one that was changed here by the merge.
 */
export const isOverwritten = (brought: Sortie): boolean =>
  Boolean(brought.id) && hasLanded(brought) && !brought.dirty && !hasUnsentAnswers(brought.formResponses);

/**
 * Has the server the landing that counts? Of two the earlier: who stops the timer later only tidies up. One from before the
 * take-off is that of another flight, which a late post has put in this one's place. One at the take-off comes from a clock
 * that is behind.
 */
export const hasFirstLanding = (served: ServerSortie, held: Sortie): boolean =>
  hasLanded(served) &&
  (!hasLanded(held) || (isLater(held.endTime, served.endTime) && isLater(served.endTime, held.startTime)));

/**
 * Landed by two devices, or corrected by the office? No crew edits the time of a landing: of two the earlier counts, unless
 * the later one is a correction.
 */
export const isLandedTwice = (served: ServerSortie, held: Sortie, { isShared }: Traffic): boolean =>
  isShared &&
  sameInstant(served.startTime, held.startTime) &&
  isLater(held.endTime, held.startTime) &&
  isLater(served.endTime, held.endTime) &&
  canHaveCrossed(served.modificationTime, held);
