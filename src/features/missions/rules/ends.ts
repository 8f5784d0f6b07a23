import type { MissionResult, Sortie } from '../types';
import { isLater, sameInstant } from './instants';

type Time = string | null | undefined;

/**
 * The time at which something ends. Clocks differ: what another device has begun or recorded may lie ahead of this one's, and
 * nothing ends before what belongs to it.
 */
const endAfter = (time: string, known: Time[]): string =>
  known.reduce((latest: string, other) => (other && isLater(other, latest) ? other : latest), time);

/**
 * Positions have the satellites' time. On the device that has taken off they would lengthen a flight that its own clock has
 * measured rightly.
 */
export const toLanding = ({ startTime, takeOff, metaData }: Sortie, time: string): string => {
  const track = takeOff ? [] : (metaData ?? []).flatMap(({ sortieUserTimePlaces }) => sortieUserTimePlaces ?? []);
  return endAfter(time, [startTime, ...track.map((place) => place.time)]);
};

/**
 * Whether the landing of an instant mission that stands there counts before one at `time`. At the take-off it comes from a clock
 * that is behind.
 */
export const isLandedBefore = (
  { actualStartTime, actualEndTime }: Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>,
  time: Time,
): boolean => isLater(actualEndTime, actualStartTime) && isLater(time, actualEndTime);

/** The server has had the end that stands here: another one there has been corrected since. */
export const isEndSent = ({ knownPlan, actualEndTime }: MissionResult): boolean =>
  Boolean(actualEndTime) && sameInstant(knownPlan?.actualEndTime, actualEndTime);

export const toMissionEnd = (
  { actualStartTime, sorties }: Pick<MissionResult, 'actualStartTime' | 'sorties'>,
  time: string,
): string => endAfter(time, [actualStartTime, ...sorties.flatMap(({ startTime, endTime }) => [startTime, endTime])]);
