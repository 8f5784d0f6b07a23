import { bearing } from '@turf/bearing';
import { distance } from '@turf/distance';
import { bearingToAzimuth, type Coord } from '@turf/helpers';
import type { Position } from 'geojson';
import { getBoundsCentre } from '@/features/map/rules/centres';
import { DISTANCE_MULTIPLIER } from '@/features/missionWorkflow/rules/constants';
import type { Notice } from '@/features/notices/types';

/** Degrees clockwise from north, and nautical miles. */
export const getBearing = (
  from: Coord | null | undefined,
  to: Coord | null | undefined,
): { bearing: number; distance: number } | null =>
  from && to
    ? { bearing: bearingToAzimuth(bearing(from, to)), distance: distance(from, to) * DISTANCE_MULTIPLIER }
    : null;

/** The notice's first point, else the middle of its first area. */
export const getLotamCenterCoordinate = (notice: Pick<Notice, 'location'> | null | undefined): Position | null => {
  const geometries = (notice?.location ?? []).map(({ geometry }) => geometry);
  const point = geometries.find((geometry) => geometry?.type === 'Point');
  return point?.type === 'Point'
    ? point.coordinates
    : getBoundsCentre(geometries.find((geometry) => geometry?.type === 'Polygon'));
};
