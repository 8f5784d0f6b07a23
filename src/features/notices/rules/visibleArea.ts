import { distance } from '@turf/distance';
import type { Geometry, Polygon } from 'geojson';
import { BUFFER_THRESHOLD_METERS } from '@/features/map/types';
import type { Bounds } from '@/platform/map/types';
import { boxOf } from './intersections';

const centreOf = ([west, south, east, north]: Bounds) => [(west + east) / 2, (south + north) / 2];
const areaOf = ([west, south, east, north]: Bounds) => Math.abs((east - west) * (north - south));

/** Whether the map has moved or zoomed enough since the last fetch. Small moves add up. */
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

/** The smallest box around all the geometries. */
export const boxAround = (geometries: Geometry[]): Polygon => {
  const boxes = geometries.map(boxOf);
  const side = (index: 0 | 1 | 2 | 3) => boxes.map((box) => box[index]);
  return boundsToPolygon([Math.min(...side(0)), Math.min(...side(1)), Math.max(...side(2)), Math.max(...side(3))]);
};
