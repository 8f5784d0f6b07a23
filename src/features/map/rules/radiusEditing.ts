import { distance } from '@turf/distance';
import { clamp, round } from 'es-toolkit';
import { moderateScale } from '@/core/sizes';
import { DEFAULT_MAP_ZOOM_LEVEL, type LngLat } from '../types';

/** The zoom level at which a radius in metres is as long as the given number of points on the screen. */
export const getZoomLevelForRadius = (radiusMetres: number, latitude: number, points: number): number => {
  if (!(radiusMetres > 0 && points > 0)) return DEFAULT_MAP_ZOOM_LEVEL;
  const zoom = Math.log2((78271.516 * Math.cos((latitude * Math.PI) / 180) * points) / radiusMetres);
  return Number.isFinite(zoom) ? clamp(zoom, 3, 20) : DEFAULT_MAP_ZOOM_LEVEL;
};

type ScreenPoint = { x: number; y: number };

// The centre of the template, the circle that stays in place on the screen while the map moves under it. Width and
// height are those of the window.
export const getRadiusFlightAreaCenter = (width?: number, height?: number): ScreenPoint =>
  typeof width === 'number' && typeof height === 'number'
    ? { x: width / 2, y: (height * 1.1 - moderateScale(40)) / 2 }
    : { x: 0, y: 0 };

/** The point on the template's edge that lies directly to the left of its centre. */
export const getRadiusFlightAreaLeft = (width?: number, height?: number): ScreenPoint => {
  const { x, y } = getRadiusFlightAreaCenter(width, height);
  return { x: x - (Math.min(x, y) * 2) / 3, y };
};

/** The distance in metres, rounded to the centimetre. */
export const calcRadius = (centre?: LngLat | null, edge?: LngLat | null): number | null =>
  centre && edge ? round(distance(centre, edge, { units: 'kilometers' }) * 1000, 2) : null;
