import distance from '@turf/distance';
import type { DevicePosition, PositionOptions } from './types';

const metresBetween = (a: DevicePosition, b: DevicePosition) =>
  distance([a.coords.longitude, a.coords.latitude], [b.coords.longitude, b.coords.latitude], { units: 'meters' });

/**
 * Passes on what a watch may report: a move of enough metres, and no more often than asked for. A move that comes too
 * early is held back, not lost.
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

/** Android keeps the interval only roughly: a position that comes a little early must not cost a whole one. */
const EARLY = 0.9;

/** For positions that come in batches, and while timers stand still. The system has looked at the distance. */
export const thinnedByTimestamp = ({ interval = 0 }: PositionOptions, report: (position: DevicePosition) => void) => {
  let last = Number.NEGATIVE_INFINITY;
  return (position: DevicePosition) => {
    if (position.timestamp - last < interval * EARLY) return;
    last = position.timestamp;
    report(position);
  };
};
