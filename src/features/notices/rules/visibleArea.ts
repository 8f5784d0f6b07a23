import { distance } from '@turf/distance';
import type { Polygon } from 'geojson';
import { BUFFER_THRESHOLD_METERS } from '@/features/map/types';
import type { Bounds } from '@/platform/map/types';

const centreOf = ([west, south, east, north]: Bounds) => [(west + east) / 2, (south + north) / 2];
const areaOf = ([west, south, east, north]: Bounds) => Math.abs((east - west) * (north - south));

/** Measured against the last fetch, not the last rest, so that small moves add up. */
export const needsNoticeFetch = (visible: Bounds, fetched?: Bounds): boolean =>
  !fetched ||
  distance(centreOf(fetched), centreOf(visible), { units: 'meters' }) > BUFFER_THRESHOLD_METERS ||
  areaOf(visible) > 2 * areaOf(fetched) ||
  areaOf(visible) < 0.25 * areaOf(fetched);

export const boundsToPolygon = ([west, south, east, north]: Bounds): Polygon => ({
  type: 'Polygon',
  coordinates: [
    [
      [west, south],
      [east, south],
      [east, north],
      [west, north],
      [west, south],
    ],
  ],
});
