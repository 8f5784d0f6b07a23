import { isEqual } from 'es-toolkit';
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

/**
 * One flight, or two that took off with one plan? Another time is the server's coarser form, or a correction once it has
 * accepted the take-off.
 */
export const isSameTakeOff = (served: ServerSortie, held: Sortie): boolean =>
  held.takeOff === 'sent' ||
  sameInstant(served.startTime, held.startTime) ||
  (isEqual(flownBy(prepareSortie(served)), flownBy(held)) && isOneFlight(served, held));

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
 * server takes the flight for a new one. Its take-off tells, or what was entered of a flight that was added afterwards. The
 * take-off also tells that a post without a reply has brought it, where the server gives no text ids back.
 */
export const isBroughtBack = (served: ServerSortie, held: Sortie): boolean => {
  const wasThere = Boolean(held.id ?? held.modificationTime);
  return (
    [served, held].every(hasTakenOff) &&
    sameInstant(served.startTime, held.startTime) &&
    (served.startTime ? wasThere || !served.unsavedId : wasThere && isEqual(enteredOf(served), enteredOf(held)))
  );
};

/** The server's entry of a flight, also under another id. */
export const findServed = (sorties: ServerSortie[], held: Sortie): ServerSortie | undefined =>
  findTwin(sorties, held) ?? sorties.find((served) => isBroughtBack(served, held));

/** Which one in a reply that has no text ids? Each keeps the number with which it was sent. */
export const findByNumber = (reply: ServerSortie[], held: Sortie[], sentNumber: number | undefined) =>
  reply.find((served) => served.number === sentNumber && !held.some(({ id }) => id === served.id));

/** Wiped out by a late post, or removed by the office? Who has flown it sends it again in the first case. */
export const isWipedOut = (held: Sortie, { isShared, isOver, storedAt }: Traffic): boolean =>
  Boolean(held.takeOff) && (!isOver || (isShared && millisecondsBetween(held.modificationTime, storedAt) < POST_TIME));

/**
 * Has the server the landing that counts? Of two the earlier: who stops the timer later only tidies up. One from before the
 * take-off is that of another flight, which a late post has put in this one's place. One at the take-off comes from a clock
 * that is behind.
 */
export const hasFirstLanding = (served: ServerSortie, held: Sortie): boolean =>
  hasLanded(served) &&
  (!hasLanded(held) || (isLater(held.endTime, served.endTime) && isLater(served.endTime, held.startTime)));
