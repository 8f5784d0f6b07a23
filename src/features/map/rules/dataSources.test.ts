import { type AirspaceCheckResult, FlightStatus } from '@/features/airspace/types';
import { buildMapDataLayers, buildStyleLayer } from '@/testing/mapStyle';
import type { MapSource } from '../types';
import { getDataSources } from './dataSources';

const inputs = {
  mapDataLayers: buildMapDataLayers(),
  jurisdictionId: 1,
  validDatasets: [{ datasetIdentifier: 'zones', value: '7' }],
};
const result: AirspaceCheckResult = {
  flightStatus: FlightStatus.CAN_FLY,
  timeZone: 'UTC',
  airspaceDatasetList: [{ identifier: 'zones', version: '8' }],
};
const ALL = ['aus_data_zones', 'shade', 'Aerodromes', 'Masts'];

test.each([
  ['fills of datasets lie lowest', {}, ALL],
  ['another jurisdiction', { jurisdictionId: 2 }, []],
  ['no jurisdiction', { jurisdictionId: null }, []],
  ['a dataset behind the check', { result }, ['Aerodromes', 'Masts']],
  ['one of an authorisation', { result: { ...result, automatedAuthorisationLayerGroups: { a: ['zones'] } } }, ALL],
  [
    'two data layers with one source',
    {
      mapDataLayers: [
        ...inputs.mapDataLayers,
        ...buildMapDataLayers({ layers: { ungrouped: [buildStyleLayer('Masts'), buildStyleLayer('Wires')] } }),
      ],
    },
    [...ALL, 'Wires'],
  ],
])('which layers are drawn: %s', (_, changes, ids) => {
  expect(getDataSources({ ...inputs, ...changes }).flatMap(({ layers }) => layers.map(({ id }) => id))).toEqual(ids);
});

test.each<[Omit<MapSource, 'id'>, string | undefined]>([
  [{ type: 'geojson', url: 'https://m.test/a?v={zones}' }, 'https://m.test/a?v=7'],
  [{ type: 'vector', url: 'https://m.test/{start_time}' }, 'https://m.test/2030-01-01T00%3A00%3A00.000Z'],
  [{ type: 'vector', tiles: ['https://m.test/{z}/{x}/{y}?v={zones}'] }, 'https://m.test/{z}/{x}/{y}?v=7'],
  [{ type: 'geojson', url: 'https://m.test/a?v={zones}&r={ruleset}' }, undefined],
  [{ type: 'vector', tiles: ['https://m.test/{z}/{x}/{y}?v={grid}'] }, undefined],
  [{ type: 'geojson', url: 'see the office' }, undefined],
  [{ type: 'geojson' }, undefined],
  [{ type: 'raster', url: 'https://m.test/a' }, undefined],
])('the address of %j', (source, address) => {
  const drawn = getDataSources({
    ...inputs,
    result,
    parameters: { startTime: '2030-01-01T10:00:00+10:00' },
    mapDataLayers: buildMapDataLayers({ sources: [{ id: 'airspace', ...source }] }),
  });
  expect(drawn.map((one) => one.url ?? ('tiles' in one && one.tiles?.[0]))).toEqual(address ? [address] : []);
});

test("a layer's style gets the names that the map view expects, and its visibility is ignored", () => {
  const layer = buildStyleLayer('Wires', {
    paint: { 'text-halo-width': 2, 'LINE-OPACITY': 1 },
    layout: { 'line-cap': 'round', visibility: 'none' },
  });
  const [source] = getDataSources({ ...inputs, mapDataLayers: buildMapDataLayers({ layers: { ungrouped: [layer] } }) });
  expect(source?.layers[0]?.style).toEqual({ textHaloWidth: 2, lineOpacity: 1, lineCap: 'round' });
});
