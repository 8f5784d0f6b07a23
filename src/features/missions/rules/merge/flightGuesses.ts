import { isEqual } from 'es-toolkit';
import type { DisplayableMission, MissionResult, ServerSortie, Sortie } from '../../types';
import { prepareSortie } from '../conversion';
import { hasLanded, hasTakenOff } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { isLater, millisecondsBetween, sameInstant } from '../instants';
import { hasOtherDevices } from '../primaryDevice';
import { hasSentEnd } from './unsent';

// Several devices and the office write to one list of flights. Each post replaces the whole list, so a slow post
// undoes newer changes. No field tells what has happened to a flight: the rules in this file guess it.

export type PostHistory = {
  /** Other devices have flown the mission too, and may still post. */
  isShared: boolean;
  /** This device has sent the mission's end, and no other device has ended it since. */
  isOver: boolean;
  /** When the server's copy of the mission was stored. */
  storedAt: string | undefined;
};

export const toPostHistory = (
  mission: Pick<DisplayableMission, 'devices' | 'actualEndTime' | 'modificationTime'>,
  local: MissionResult,
  deviceIdentifier: string,
): PostHistory => {
  const isShared = hasOtherDevices(mission, deviceIdentifier);
  const isEndedElsewhere = isShared && !sameInstant(mission.actualEndTime, local.actualEndTime);
  return { isShared, isOver: hasSentEnd(local) && !isEndedElsewhere, storedAt: mission.modificationTime };
};

const MINUTE = 60_000;

/** Longer than a device takes from fetching a mission to posting it: its requests time out before that. */
const LONGEST_POST = 5 * MINUTE;

const flownBy = ({ pilotId, craftId, unlistedPilotId = null, unlistedRpaId = null }: Sortie) => [
  pilotId,
  craftId,
  unlistedPilotId,
  unlistedRpaId,
];

type Times = Partial<Pick<Sortie, 'startTime' | 'endTime'>>;

const isAfter = ({ startTime }: Times, { endTime }: Times) => Boolean(endTime) && isLater(startTime, endTime);
const isApart = (one: Times, other: Times) => isAfter(one, other) || isAfter(other, one);

/**
 * Whether two devices have timed the same flight: the second timer was started within a minute of the first, and
 * before that one was stopped.
 */
const isOneFlight = (one: Times, other: Times) =>
  !isApart(one, other) && Math.abs(millisecondsBetween(one.startTime, other.startTime)) < MINUTE;

/**
 * Whether both entries are the same flight, and not two flights that took off with the same plan. Once the server has
 * accepted the take-off, another time counts as a correction here. `isReplaced` finds the exception.
 */
export const isSameTakeOff = (served: ServerSortie, held: Sortie): boolean =>
  held.takeOff === 'sent' ||
  sameInstant(served.startTime, held.startTime) ||
  (isEqual(flownBy(prepareSortie(served)), flownBy(held)) && isOneFlight(served, held));

/**
 * Whether another device's post has put its own flight in the place of this one, which the server had already accepted.
 * That post was under way when the server accepted this flight. So a change after more than `LONGEST_POST` counts as a
 * correction by the office.
 */
export const isReplaced = (served: ServerSortie, held: Sortie, { isShared }: PostHistory): boolean =>
  isShared &&
  isLater(served.modificationTime, held.modificationTime) &&
  millisecondsBetween(held.modificationTime, served.modificationTime) < LONGEST_POST &&
  !sameInstant(served.startTime, held.startTime) &&
  (isApart(served, held) || !isEqual(flownBy(prepareSortie(served)), flownBy(held)));

type InstantFlight = Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>;
const toTimes = ({ actualStartTime, actualEndTime }: InstantFlight): Times => ({
  startTime: actualStartTime,
  endTime: actualEndTime,
});

/** Like `isSameTakeOff`, for an instant mission, which is itself a single flight. */
export const isSameInstantFlight = (served: InstantFlight, held: InstantFlight): boolean =>
  sameInstant(served.actualStartTime, held.actualStartTime) || isOneFlight(toTimes(served), toTimes(held));

const enteredOf = ({ manualDuration = null, notes = null }: Sortie | ServerSortie) => [manualDuration, notes];

/**
 * Whether the server has this flight under a new id: another post had removed it before it was sent again, or the
 * reply with the id was lost. The take-off time tells. A flight that was added afterwards has none: its entries tell.
 */
export const isBroughtBack = (served: ServerSortie, held: Sortie): boolean => {
  if (![served, held].every(hasTakenOff) || !sameInstant(served.startTime, held.startTime)) return false;
  const wasOnServer = Boolean(held.id ?? held.modificationTime);
  if (served.startTime) return wasOnServer || !served.unsavedId;
  return wasOnServer && isEqual(enteredOf(served), enteredOf(held));
};

/** Finds the server's entry of a flight, even if it has a new id. */
export const findServed = (sorties: ServerSortie[], held: Sortie): ServerSortie | undefined =>
  findTwin(sorties, held) ?? sorties.find((served) => isBroughtBack(served, held));

/** Finds a flight in a reply without text ids. Each flight keeps the number with which it was sent. */
export const findByNumber = (reply: ServerSortie[], held: Sortie[], sentNumber: number | undefined) =>
  reply.find((served) => served.number === sentNumber && !held.some(({ id }) => id === served.id));

/** Whether a flight flown here, which the server lacks, was removed by another device's post and not by the office. */
export const isWipedOut = (held: Sortie, { isShared, isOver, storedAt }: PostHistory): boolean => {
  if (!held.takeOff) return false;
  if (!isOver) return true;
  // Only a post that was under way when the server got the flight can have left it out.
  return isShared && millisecondsBetween(held.modificationTime, storedAt) < LONGEST_POST;
};

/**
 * Whether the server's landing counts. The earlier of two does: the second crew has only stopped a forgotten timer. A
 * landing that is not after the take-off belongs to another flight, or comes from a slow clock.
 */
export const hasFirstLanding = (served: ServerSortie, held: Sortie): boolean =>
  hasLanded(served) &&
  (!hasLanded(held) || (isLater(held.endTime, served.endTime) && isLater(served.endTime, held.startTime)));
