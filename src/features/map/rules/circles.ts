import { circle } from '@turf/circle';
import { clamp } from 'es-toolkit';
import type { Polygon } from 'geojson';
import {
  CIRCLE_AREA_TYPES,
  type CircleGeometry,
  type LngLat,
  type LocationFeature,
  type LocationFeatureProperties,
  type MapFeature,
} from '../types';

export const DEFAULT_CIRCLE_STEPS = 64;
const MIN_CIRCLE_STEPS = 8;
const MAX_CIRCLE_STEPS = 256;
const MIN_CIRCLE_RADIUS_METRES = 1;
const MAX_CIRCLE_RADIUS_METRES = 500000;

const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);

/** The kind of a feature. A map feature has it among its properties, a location feature in `type`. */
export const getFeatureKind = (feature?: LocationFeature | MapFeature | null): unknown =>
  feature?.properties?.type ?? feature?.type;

export const isCircleFeatureType = (kind: unknown): boolean => CIRCLE_AREA_TYPES.some((type) => type === kind);

export const isValidPosition = (value: unknown): value is LngLat =>
  Array.isArray(value) &&
  isFiniteNumber(value[0]) &&
  isFiniteNumber(value[1]) &&
  Math.abs(value[0]) <= 180 &&
  Math.abs(value[1]) <= 90;

export const isCircleGeometryCollection = (geometry: unknown): geometry is CircleGeometry => {
  const { type, geometries } = (geometry ?? {}) as Partial<CircleGeometry>;
  if (type !== 'GeometryCollection' || !Array.isArray(geometries) || geometries.length !== 2) return false;
  const [perimeter, centre] = geometries;
  return (
    perimeter?.type === 'Polygon' &&
    Array.isArray(perimeter.coordinates) &&
    perimeter.coordinates.length > 0 &&
    centre?.type === 'Point' &&
    isValidPosition(centre.coordinates)
  );
};

export const isCircleLocationFeature = (feature?: LocationFeature | MapFeature | null): boolean =>
  isCircleFeatureType(getFeatureKind(feature)) && isCircleGeometryCollection(feature?.geometry);

export const getCircleCenter = (geometry: unknown): LngLat | null =>
  isCircleGeometryCollection(geometry) ? (geometry.geometries[1].coordinates as LngLat) : null;

export const getCirclePerimeter = (geometry: unknown): Polygon | null =>
  isCircleGeometryCollection(geometry) ? geometry.geometries[0] : null;

/** The radius as it is stored, which may be 0 or negative. */
export const getCircleRadiusMetres = (properties?: LocationFeatureProperties | null): number | null =>
  [properties?.radiusMetres, properties?.radius].find(isFiniteNumber) ?? null;

export const clampRadiusMetres = (radius: unknown): number | null =>
  isFiniteNumber(radius) ? clamp(radius, MIN_CIRCLE_RADIUS_METRES, MAX_CIRCLE_RADIUS_METRES) : null;

/** Maps draw the same circles again and again, so the latest ones are kept and returned as the same object. */
const cache = new Map<string, CircleGeometry>();
const CACHE_SIZE = 32;

export const createCircleGeometryCollection = (
  centre: unknown,
  radiusMetres: unknown,
  steps: number = DEFAULT_CIRCLE_STEPS,
): CircleGeometry | null => {
  const radius = clampRadiusMetres(radiusMetres);
  if (!isValidPosition(centre) || radius === null) return null;
  const [longitude, latitude] = centre;
  const vertices = isFiniteNumber(steps)
    ? clamp(Math.round(steps), MIN_CIRCLE_STEPS, MAX_CIRCLE_STEPS)
    : DEFAULT_CIRCLE_STEPS;

  const key = `${longitude.toFixed(7)},${latitude.toFixed(7)}|${radius.toFixed(2)}|${vertices}`;
  const cached = cache.get(key);
  if (cached) return cached;

  const perimeter = circle([longitude, latitude], radius / 1000, { steps: vertices, units: 'kilometers' }).geometry;
  const geometry: CircleGeometry = {
    type: 'GeometryCollection',
    geometries: [perimeter, { type: 'Point', coordinates: [longitude, latitude] }],
  };
  cache.set(key, geometry);
  const [oldest] = cache.keys();
  if (cache.size > CACHE_SIZE && oldest) cache.delete(oldest);
  return geometry;
};
