import type { Geometry, GeometryCollection, Polygon } from 'geojson';
import { LocationFeatureType as Kind, type LocationFeature, type MapFeature } from '../types';
import {
  findFlightAreaCentre,
  findPrimaryLocationCenter,
  getLocationCentre,
  getLocationGeometryCenter,
  getRadiusFromFlightArea,
} from './centres';
import { createCircleGeometryCollection } from './circles';
import {
  buildNoticeSearchArea,
  extractLotamSearchGeometries,
  getLotamSearchGeometry,
  getPolygonGeometry,
} from './geometry';
import { featuresToLocationFeatures, isFlightAreaFeature, isLotamIntersectableFeature } from './locationFeatures';
import { locationFeaturesToFeatures, locationFeaturesToPolygons, markersToLocationFeatures } from './mapFeatures';

const square = (west: number, south: number): Polygon => ({
  type: 'Polygon',
  coordinates: [
    [
      [west, south],
      [west + 2, south],
      [west + 2, south + 2],
      [west, south + 2],
      [west, south],
    ],
  ],
});
const line: Geometry = {
  type: 'LineString',
  coordinates: [
    [0, 0],
    [4, 4],
  ],
};
const point: Geometry = { type: 'Point', coordinates: [9, 9] };
const collection = (...geometries: Geometry[]): GeometryCollection => ({ type: 'GeometryCollection', geometries });
const corrupt = (type: string) => ({ type, coordinates: null }) as unknown as Geometry;

const feature = (type: Kind, geometry: Geometry, properties = {}): LocationFeature => ({
  name: type,
  type,
  geometry,
  properties,
});
const mapFeature = (properties: MapFeature['properties'], geometry = point): MapFeature => ({
  type: 'Feature',
  geometry,
  properties,
});

test('features are sent without the properties that only the device uses', () => {
  const drawn = { type: Kind.FLIGHT_AREA, name: 'A', id: 1, centerPosition: [1, 1] as [number, number], radius: 5 };
  expect(
    featuresToLocationFeatures([
      mapFeature({ ...drawn, radiusMetres: 120 }),
      mapFeature({ name: 'no kind' }),
      mapFeature({ type: Kind.RP }),
      { ...mapFeature(drawn), geometry: null as unknown as Geometry },
    ]),
  ).toEqual([
    { name: 'A', type: Kind.FLIGHT_AREA, geometry: point, properties: { radiusMetres: 120 } },
    { name: '', type: Kind.RP, geometry: point, properties: {} },
  ]);
});

test.each([
  [Kind.FLIGHT_AREA, true, true],
  ['NEWER_FLIGHT_AREA', true, true],
  [Kind.FLIGHT_PATH_LINE, false, true],
  [Kind.RP, false, false],
  [undefined, false, false],
])('%s: flight area %s, searched for notices %s', (kind, isArea, isSearched) => {
  const drawn = mapFeature({ type: kind as Kind });
  expect([isFlightAreaFeature(drawn), isLotamIntersectableFeature(drawn)]).toEqual([isArea, isSearched]);
});

test.each<[string, Geometry | null, Geometry | null, Geometry | null]>([
  [
    'a circle',
    createCircleGeometryCollection([0, 0], 5),
    expect.objectContaining({ type: 'Polygon' }),
    expect.anything(),
  ],
  ['an area around a path', collection(line, square(0, 0)), square(0, 0), square(0, 0)],
  ['a path', line, null, line],
  ['a collection with a path alone', collection(point, line), null, line],
  ['a point', point, null, null],
  [
    'two areas',
    collection(square(0, 0), square(5, 5)),
    { type: 'MultiPolygon', coordinates: [square(0, 0).coordinates, square(5, 5).coordinates] },
    expect.objectContaining({ type: 'MultiPolygon' }),
  ],
  ['a damaged area', corrupt('Polygon'), null, null],
  ['a damaged path', corrupt('LineString'), null, null],
  ['a damaged member', collection(corrupt('Polygon'), square(0, 0)), square(0, 0), square(0, 0)],
  ['nothing', null, null, null],
])('%s: its area and where notices are searched', (_, geometry, area, searched) => {
  expect(getPolygonGeometry(geometry)).toEqual(area);
  expect(getLotamSearchGeometry(geometry)).toEqual(searched);
});

test('notices are searched for along flight areas and paths, and an invalid search area is left out', () => {
  const drawn = [feature(Kind.RP, point), feature(Kind.FLIGHT_PATH_LINE, line), feature(Kind.DANGER, square(0, 0))];
  expect(extractLotamSearchGeometries(drawn)).toEqual([line]);
  expect(buildNoticeSearchArea(line)).toEqual({ searchArea: line, includeNoLocation: true });
  for (const invalid of [null, { type: 'Point' }, { type: 'Circle', coordinates: [] }])
    expect(buildNoticeSearchArea(invalid)).toEqual({ includeNoLocation: true });
});

test('the centre of a location is that of its flight area, wherever that is in the list', () => {
  const area = feature(Kind.FLIGHT_AREA, square(0, 0));
  const location = { features: [feature(Kind.RP, point), area] };
  expect(getLocationCentre(location)).toEqual({ longitude: 1, latitude: 1 });
  expect(findFlightAreaCentre(location)?.geometry.coordinates).toEqual([1, 1]);
  expect(findPrimaryLocationCenter(location.features)).toEqual([1, 1]);
  expect(findPrimaryLocationCenter([feature(Kind.OBSERVER, line), feature(Kind.RP, point)])).toEqual([9, 9]);
  expect(findPrimaryLocationCenter([feature(Kind.OBSERVER, line)])).toEqual([0, 0]);

  const damaged = { features: [feature(Kind.FLIGHT_AREA, corrupt('Polygon')), feature(Kind.RP, point)] };
  expect(findFlightAreaCentre(damaged)).toBeNull();
  expect(getLocationCentre(damaged)).toEqual({ longitude: 9, latitude: 9 });
  expect(getLocationCentre({ features: [] })).toBeNull();
});

test.each<[string, Geometry | null, [number, number] | null]>([
  ['a line has its label at its beginning', line, [0, 0]],
  ['an area has its label in the middle, and its closing corner counts once', square(0, 0), [1, 1]],
  ['an area is preferred to a point', collection(point, square(0, 0)), [1, 1]],
  ['a point is preferred to a line', collection(line, point), [9, 9]],
  [
    'several points have their label in the middle of their bounds',
    {
      type: 'MultiPoint',
      coordinates: [
        [0, 0],
        [0, 0],
        [4, 2],
      ],
    },
    [2, 1],
  ],
  ['a damaged geometry has no label', corrupt('Polygon'), null],
  ['a missing geometry has no label', null, null],
])('%s', (_, geometry, centre) => {
  expect(getLocationGeometryCenter(geometry)).toEqual(centre);
});

test('the radius of a location is that of its first flight area', () => {
  const danger = feature(Kind.CIRCLE_DANGER_AREA, point, { radiusMetres: 10 });
  const area = feature(Kind.CIRCLE_FLIGHT_AREA, point, { radiusMetres: 80, radius: 60 });
  expect(getRadiusFromFlightArea([danger])).toBeNull();
  expect(getRadiusFromFlightArea([danger, area])).toBe(80);
  expect(getRadiusFromFlightArea(area)).toBe(80);
  expect(
    getRadiusFromFlightArea({
      type: 'FeatureCollection',
      features: [mapFeature({ type: Kind.FLIGHT_AREA, radius: 60 })],
    }),
  ).toBe(60);
});

test('a marker keeps only the kind that its icon shows, and an area gets a new id only as a polygon', () => {
  const kinds = [Kind.RP, Kind.TAKEOFF, Kind.LANDING, Kind.POINT_OF_INTEREST];
  const markers = locationFeaturesToFeatures([null, ...kinds.map((kind) => feature(kind, point))]);
  expect(markers.map(({ properties }) => properties?.icon)).toEqual(['RP', 'plane-departure', 'plane-arrival', 'POI']);
  expect(markersToLocationFeatures(markers).map(({ type }) => type)).toEqual([
    Kind.RP,
    Kind.TAKEOFF_LANDING,
    Kind.LANDING,
    Kind.OBSERVER,
  ]);

  const area = feature(Kind.FLIGHT_AREA, square(0, 0), { id: 'area' });
  expect(locationFeaturesToFeatures([area])[0]?.properties).toMatchObject({ id: 'area', centerPosition: [1, 1] });
  expect(locationFeaturesToPolygons([area], { textField: 'Dam' })[0]?.properties).toMatchObject({
    id: expect.not.stringMatching(/^area$/),
    symbol: { textField: 'Dam' },
  });
});
