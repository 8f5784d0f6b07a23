import type { MissionResult, Sortie } from '../types';
import { isLater, sameInstant } from './instants';

type Time = string | null | undefined;

/**
 * Returns the latest of these times. Device clocks differ, so a flight that another device has begun could otherwise
 * end before its own start.
 */
const endAfter = (time: string, known: Time[]): string =>
  known.reduce((latest: string, other) => (other && isLater(other, latest) ? other : latest), time);

/**
 * The time of a landing, which is never before the take-off or the last recorded position. Positions carry satellite
 * time. The device that took off ignores them, because its own clock has measured the flight correctly.
 */
export const toLanding = ({ startTime, takeOff, metaData }: Sortie, time: string): string => {
  const track = takeOff ? [] : (metaData ?? []).flatMap(({ sortieUserTimePlaces }) => sortieUserTimePlaces ?? []);
  return endAfter(time, [startTime, ...track.map((place) => place.time)]);
};

/**
 * Whether the recorded landing of an instant mission is earlier than `time`. One that is not after the take-off does
 * not count: it comes from a device whose clock is slow.
 */
export const isLandedBefore = (
  { actualStartTime, actualEndTime }: Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>,
  time: Time,
): boolean => isLater(actualEndTime, actualStartTime) && isLater(time, actualEndTime);

/** Whether the server has had this end. If it now has another one, the office has corrected it. */
export const isEndSent = ({ knownPlan, actualEndTime }: MissionResult): boolean =>
  Boolean(actualEndTime) && sameInstant(knownPlan?.actualEndTime, actualEndTime);

export const toMissionEnd = (
  { actualStartTime, sorties }: Pick<MissionResult, 'actualStartTime' | 'sorties'>,
  time: string,
): string => endAfter(time, [actualStartTime, ...sorties.flatMap(({ startTime, endTime }) => [startTime, endTime])]);
