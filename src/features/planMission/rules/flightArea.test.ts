import type { Geometry } from 'geojson';
import { LocationFeatureType as Kind, type LngLat, type LocationFeature, type MapFeature } from '@/features/map/types';
import { INITIAL_NEW_MISSION_LOCATION, type NewMissionLocation } from '../types';
import {
  applyFlightAreaRadius,
  buildDefaultFlightArea,
  createFlightAreaLocationFeature,
  getLocationCommandFeatures,
  getPlannedLocationRadius,
  initCircle,
  isPlannedLocationValid,
  resolveFallbackFlightAreaRadius,
} from './flightArea';

const here = { longitude: 151, latitude: -33 };
const position: LngLat = [151, -33];
const planned = (fields: Partial<NewMissionLocation> = {}) => ({ ...INITIAL_NEW_MISSION_LOCATION, ...fields });
const point: Geometry = { type: 'Point', coordinates: position };
const marker: MapFeature = { type: 'Feature', geometry: point, properties: { type: Kind.RP } };

test('a flight area is a circle, or a polygon past the 180th meridian', () => {
  expect(initCircle(position, 600000).properties).toMatchObject({
    type: Kind.CIRCLE_FLIGHT_AREA,
    radiusMetres: 600000,
  });
  expect(initCircle([181, 0], 50)).toMatchObject({
    geometry: { type: 'Polygon' },
    properties: { type: Kind.FLIGHT_AREA, radiusMetres: 50, name: 'Flight Area' },
  });
  expect(createFlightAreaLocationFeature(position, 80)).toMatchObject({
    name: 'Flight Area',
    type: Kind.CIRCLE_FLIGHT_AREA,
    properties: { radiusMetres: 80 },
  });
  expect(createFlightAreaLocationFeature([181, 0])).toBeNull();
});

test('the first positive radius counts', () => {
  expect(resolveFallbackFlightAreaRadius(0, -5)).toBe(50);
  expect(resolveFallbackFlightAreaRadius(null, 120)).toBe(120);
  expect(resolveFallbackFlightAreaRadius(80, 120)).toBe(80);
});

test('only a location without any feature gets a default flight area', () => {
  expect(buildDefaultFlightArea(planned({ flightAreaRadius: 70 }), here)?.properties?.radiusMetres).toBe(70);
  expect(buildDefaultFlightArea(planned(), { longitude: null, latitude: null })).toBeNull();
  expect(buildDefaultFlightArea(planned({ backendLocation: marker }), here)).toBeNull();
  expect(buildDefaultFlightArea(planned({ featureCollection: [marker] }), here)).toBeNull();
});

test('a new radius makes one circle of all flight areas and keeps the rest', () => {
  const areas = [initCircle(position, 50), initCircle([0, 0], 90)];
  const [circle, ...rest] = applyFlightAreaRadius([marker, ...areas], null, 200);
  expect(circle?.geometry).toMatchObject({ geometries: [{ type: 'Polygon' }, { coordinates: position }] });
  expect(rest).toEqual([marker]);
  expect(applyFlightAreaRadius([marker], null, 200)).toEqual([marker]);
  expect(applyFlightAreaRadius(areas, here, 0)).toEqual(areas);
  expect(applyFlightAreaRadius(undefined, here, 10)).toHaveLength(1);
});

test.each<[string, Partial<NewMissionLocation>, number | null]>([
  ['a chosen radius', { flightAreaRadius: 30 }, 30],
  ['a drawn circle', { featureCollection: [initCircle(position, 90)] }, 90],
  ['a saved circle', { backendLocation: initCircle(position, 40) }, 40],
  ['a circle beside a marker', { featureCollection: [initCircle(position, 90), marker] }, null],
  ['two circles', { featureCollection: [initCircle(position, 90), initCircle(position, 20)] }, null],
  ['nothing', {}, null],
])('%s can be resized from %s', (_, fields, radius) => {
  expect(getPlannedLocationRadius(planned(fields))).toBe(radius);
});

test('a location is valid with a centre or a flight area, and undecided until the device knows where it is', () => {
  expect(isPlannedLocationValid(planned({ centralCoordinate: here }))).toBe(true);
  expect(isPlannedLocationValid(planned({ featureCollection: [initCircle(position, 50)] }))).toBe(true);
  expect(isPlannedLocationValid(planned({ featureCollection: [marker] }), here)).toBe(false);
  expect(isPlannedLocationValid(planned(), { longitude: null, latitude: null })).toBeUndefined();
});

test('the drawn features are sent to the server, or else an area around the device', () => {
  const drawn: LocationFeature = { name: 'pilot', type: Kind.RP, geometry: point };
  const broken = { ...drawn, geometry: null as unknown as Geometry };
  const device = {
    position: { ...here, accuracy: 5, altitude: null, altitudeAccuracy: null, heading: null, speed: null },
  };
  expect(getLocationCommandFeatures([broken, drawn], device)).toEqual([drawn]);
  expect(getLocationCommandFeatures([broken], device, 'Dam', null, 120)).toMatchObject([
    { name: 'Dam', type: Kind.CIRCLE_FLIGHT_AREA, properties: { radiusMetres: 120 } },
  ]);
  expect(getLocationCommandFeatures([], { position: null })).toEqual([]);
});
