import { DDToDMS } from './coordinateText';
import { spacialGeocoder } from './locationSearch';
import { calcRadius, getRadiusFlightAreaCenter, getRadiusFlightAreaLeft, getZoomLevelForRadius } from './radiusEditing';
import { normalizeTokens, setDynamicForSourceTile, setDynamicForSourceUrl } from './sourceTokens';

test.each([
  [12.5, false, `12°30'0"N`],
  [-122.4194, true, `122°25'9.84"W`],
  [45.123456, false, `45°7'24.44"N`],
  [-0, true, `0°0'0"E`],
  [-0.0001, false, `0°0'0.36"S`],
  [10.999999, false, `11°0'0"N`],
  [null, false, ''],
])('%s (longitude: %s) is shown as %s', (value, isLongitude, text) => {
  expect(DDToDMS(value, isLongitude)).toBe(text);
});

test.each([
  ['-33.86, 151.2', ['Lat: -33.86 Long: 151.2']],
  ['151.2 -33.86', ['Lat: -33.86 Long: 151.2']],
  ['10 20', ['Lat: 10 Long: 20', 'Lat: 20 Long: 10']],
  [' lat: 1.50 lng: 2 ', ['Lat: 1.5 Long: 2', 'Lat: 2 Long: 1.5']],
  ['100 200', []],
  ['+10, 20', []],
  ['10;20', []],
  ['.5, 1', []],
  ['Dam', []],
])('a search for "%s" finds %j', (text, places) => {
  expect(spacialGeocoder(text).map(({ place_name }) => place_name)).toEqual(places);
});

test('typed coordinates give a result in the format of the map service', () => {
  expect(spacialGeocoder('-33.860,151.2')).toEqual([
    expect.objectContaining({ id: 'latlng--33.860-151.2', center: [151.2, -33.86], place_type: ['coordinate'] }),
  ]);
});

test.each([
  [50, 0, 100, 17.256],
  [1000, 0, 128, 13.29],
  [1, 0, 1000, 20],
  [50, 90, 100, 3],
  [0, 0, 100, 16],
  [50, 0, 0, 16],
  [50, Number.NaN, 100, 16],
])('%d m at latitude %d on %d points: zoom %d', (radius, latitude, points, zoom) => {
  expect(getZoomLevelForRadius(radius, latitude, points)).toBeCloseTo(zoom, 3);
});

test('the circle for editing fills two thirds of the space around its centre', () => {
  for (const [width, height] of [
    [400, 900],
    [900, 400],
  ]) {
    const centre = getRadiusFlightAreaCenter(width, height);
    const left = getRadiusFlightAreaLeft(width, height);
    expect(centre.x - left.x).toBeCloseTo((Math.min(centre.x, centre.y) * 2) / 3);
    expect(left.y).toBe(centre.y);
  }
  expect(getRadiusFlightAreaLeft(undefined, 400)).toEqual({ x: 0, y: 0 });
  expect(calcRadius([0, 0], [0, 1])).toBe(111195.08);
  expect(calcRadius([0, 0], null)).toBeNull();
});

test('the values of datasets replace the placeholders in the addresses of map sources', () => {
  const tokens = normalizeTokens(
    [{ datasetIdentifier: 'rules', value: 'a b/c' }],
    [{ identifier: 'areas', version: '7' }, { identifier: 'none' }, { identifier: '' }],
  );
  expect(tokens).toHaveLength(3);
  expect(setDynamicForSourceUrl({ url: 'x/{rules}/{rules}/{z}' }, tokens)).toEqual({
    matched: true,
    hasToken: true,
    allResolved: false,
    url: 'x/a%20b%2Fc/a%20b%2Fc/{z}',
  });
  const tiles = (...templates: string[]) => setDynamicForSourceTile({ tiles: templates }, tokens);
  expect(tiles('{z}/{x}/{y}')).toMatchObject({ matched: false, hasToken: true, allResolved: true });
  expect(tiles('{areas}/{z}', 'plain')).toEqual({
    matched: true,
    hasToken: true,
    allResolved: true,
    tiles: ['7/{z}', 'plain'],
  });
  expect(tiles('{areas}/{other}')).toMatchObject({ matched: true, allResolved: false });
  expect(setDynamicForSourceTile(undefined, tokens)).toMatchObject({ matched: false, allResolved: true, tiles: [] });
});
