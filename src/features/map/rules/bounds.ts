import type { Geometry } from 'geojson';
import type { Bounds } from '@/platform/map/types';
import type { LngLat } from '../types';
import { isValidPosition } from './circles';

const positionsIn = (coordinates: unknown): LngLat[] => {
  if (isValidPosition(coordinates)) return [coordinates];
  return Array.isArray(coordinates) ? coordinates.flatMap(positionsIn) : [];
};

const positionsOf = (geometry?: Geometry | null): LngLat[] =>
  geometry?.type === 'GeometryCollection'
    ? (geometry.geometries ?? []).flatMap(positionsOf)
    : positionsIn(geometry?.coordinates);

export const hasPosition = (geometry?: Geometry | null): geometry is Geometry => positionsOf(geometry).length > 0;

/** The box around all features; null when none holds a position. */
export const getFeatureBounds = (features: { geometry?: Geometry | null }[]): Bounds | null =>
  features
    .flatMap(({ geometry }) => positionsOf(geometry))
    .reduce<Bounds | null>((box, [x, y]) => {
      const [west, south, east, north] = box ?? [x, y, x, y];
      return [Math.min(west, x), Math.min(south, y), Math.max(east, x), Math.max(north, y)];
    }, null);

/** Whether the position lies in the box around the features. True if either is unknown. */
export const areAround = (features: { geometry?: Geometry | null }[], position?: LngLat): boolean => {
  const box = getFeatureBounds(features);
  if (!box || !position) return true;
  const [x, y] = position;
  return box[0] <= x && x <= box[2] && box[1] <= y && y <= box[3];
};
