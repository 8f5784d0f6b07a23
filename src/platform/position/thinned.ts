import distance from '@turf/distance';
import type { DevicePosition, PositionOptions } from './types';

const metresBetween = (a: DevicePosition, b: DevicePosition) =>
  distance([a.coords.longitude, a.coords.latitude], [b.coords.longitude, b.coords.latitude], { units: 'meters' });

/**
 * Reports a position only after a move of enough metres, and no more often than asked for. A move that comes too early
 * is reported later, not lost.
 */
export const thinned = (
  { distanceFilter = 0, interval = 0, fastestInterval = interval }: PositionOptions,
  report: (position: DevicePosition) => void,
) => {
  let last: { position: DevicePosition; time: number } | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const pass = (position: DevicePosition) => {
    last = { position, time: Date.now() };
    report(position);
  };

  return {
    take: (position: DevicePosition) => {
      clearTimeout(timer);
      if (!last) return pass(position);
      if (metresBetween(last.position, position) < distanceFilter) return;
      const wait = last.time + fastestInterval - Date.now();
      if (wait <= 0) return pass(position);
      timer = setTimeout(pass, wait, position);
    },
    stop: () => clearTimeout(timer),
  };
};

/**
 * The share of the interval that must have passed. Android may send a position slightly early, and to skip it would
 * cost a whole interval.
 */
const EARLY = 0.9;

/**
 * The same without a timer, for positions that come in batches or while timers stand still. The system has checked the
 * distance already.
 */
export const thinnedByTimestamp = ({ interval = 0 }: PositionOptions, report: (position: DevicePosition) => void) => {
  let last = Number.NEGATIVE_INFINITY;
  return (position: DevicePosition) => {
    if (position.timestamp - last < interval * EARLY) return;
    last = position.timestamp;
    report(position);
  };
};
