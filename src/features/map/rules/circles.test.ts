import { distance } from '@turf/distance';
import { LocationFeatureType as Kind, type LngLat, type LocationFeature } from '../types';
import {
  createCircleGeometryCollection,
  getCircleCenter,
  getCircleRadiusMetres,
  isCircleGeometryCollection,
  isCircleLocationFeature,
} from './circles';

const centre: LngLat = [151.2, -33.86];
const make = (radius: unknown, steps?: number, at: unknown = centre) => {
  const geometry = createCircleGeometryCollection(at, radius, steps);
  if (!geometry) return null;
  const ring = geometry.geometries[0].coordinates[0] ?? [];
  return { vertices: ring.length - 1, radius: Math.round(distance(at as LngLat, ring[0] ?? []) * 1000) };
};

test.each([
  [50, undefined, { vertices: 64, radius: 50 }],
  [0.4, undefined, { vertices: 64, radius: 1 }],
  [600000, 7.6, { vertices: 8, radius: 500000 }],
  [50, 300, { vertices: 256, radius: 50 }],
  [50, 100.5, { vertices: 101, radius: 50 }],
  [50, Number.NaN, { vertices: 64, radius: 50 }],
  ['50', undefined, null],
  [Number.POSITIVE_INFINITY, undefined, null],
])('a radius of %s m with %s steps', (radius, steps, expected) => {
  expect(make(radius, steps)).toEqual(expected);
});

test('an impossible centre gives no circle, and a height is ignored', () => {
  for (const at of [[181, 0], [0, 91], [Number.NaN, 0], [10], null]) expect(make(50, 64, at)).toBeNull();
  expect(getCircleCenter(createCircleGeometryCollection([10, 20, 30], 50))).toEqual([10, 20]);
});

test('equal circles are the same object until 32 newer ones have been made', () => {
  const at = (radius: number) => createCircleGeometryCollection([1, 1], radius);
  const first = at(0.5);
  expect(at(0.7)).toBe(first);
  expect(createCircleGeometryCollection([1.00000001, 1], 1)).toBe(first);
  for (let radius = 2; radius <= 32; radius++) at(radius);
  expect(at(1)).toBe(first);
  at(33);
  expect(at(1)).not.toBe(first);
});

test('a circle needs a perimeter, then a centre, and one of the kinds for circles', () => {
  const geometry = createCircleGeometryCollection(centre, 50);
  if (!geometry) throw new Error('no circle');
  const [perimeter, point] = geometry.geometries;
  const collection = (...geometries: object[]) => ({ type: 'GeometryCollection', geometries });
  expect(isCircleGeometryCollection(geometry)).toBe(true);
  expect(isCircleGeometryCollection(collection(point, perimeter))).toBe(false);
  expect(isCircleGeometryCollection(collection(perimeter, point, point))).toBe(false);
  expect(isCircleGeometryCollection(collection({ type: 'Polygon', coordinates: [] }, point))).toBe(false);

  const feature = (type: Kind, shape: LocationFeature['geometry']) =>
    isCircleLocationFeature({ name: '', type, geometry: shape });
  expect(feature(Kind.CIRCLE_DANGER_AREA, geometry)).toBe(true);
  expect(feature(Kind.CIRCLE_FLIGHT_AREA, perimeter)).toBe(false);
  expect(feature(Kind.FLIGHT_AREA, geometry)).toBe(false);
});

test('a radius that is not a number is ignored', () => {
  expect(getCircleRadiusMetres({ radiusMetres: '80' as unknown as number, radius: 60 })).toBe(60);
  expect(getCircleRadiusMetres({ radiusMetres: 0, radius: 60 })).toBe(0);
  expect(getCircleRadiusMetres(null)).toBeNull();
});
