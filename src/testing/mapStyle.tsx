// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { render } from '@testing-library/react';
import type { Polygon } from 'geojson';
import type { ReactNode } from 'react';
import { rawMapStyleToMapDataLayers } from '@/features/map/rules/mapStyle';
import type { LngLat, RawMapDataLayer, RawMapStyle, RawStyleLayer } from '@/features/map/types';
import { OnPhone } from './screens';
import type { startApp } from './startApp';

export const DAM: LngLat = [149.1, -35.3];

export const squareAround = ([x, y]: LngLat, half = 0.001): Polygon => ({
  type: 'Polygon',
  coordinates: [
    [
      [x - half, y - half],
      [x + half, y - half],
      [x + half, y + half],
      [x - half, y + half],
      [x - half, y - half],
    ],
  ],
});

export const buildStyleLayer = (id: string, fields: Partial<RawStyleLayer> = {}): RawStyleLayer => ({
  id,
  name: id,
  type: 'line',
  source: 'airspace',
  metadata: { 'aerowynd:default': true, 'aerowynd:template': '<h5>{{NAME}}</h5><p>{{ NOTE }}</p>' },
  ...fields,
});

/** One data layer of the jurisdiction around the dam. Its address needs the dataset "zones". */
export const buildMapStyle = (fields: Partial<RawMapDataLayer> = {}): RawMapStyle => ({
  jurisdictions: [{ id: 1, boundary: squareAround(DAM, 1) }],
  spriteList: [{ id: 'tower', url: '/tower.png' }],
  dataLayers: [
    {
      name: 'Airspace',
      airspaceJurisdictionIds: [1],
      sources: [{ id: 'airspace', type: 'geojson', url: 'https://maps.test/airspace?v={zones}' }],
      layers: {
        ungrouped: [buildStyleLayer('Aerodromes'), buildStyleLayer('Masts')],
        groups: [
          {
            name: 'Zones',
            identifier: 'zones',
            default: true,
            layers: [buildStyleLayer('shade', { type: 'fill' }), buildStyleLayer('aus_data_zones', { type: 'fill' })],
          },
        ],
      },
      ...fields,
    },
  ],
});

export const buildMapDataLayers = (fields?: Partial<RawMapDataLayer>) =>
  rawMapStyleToMapDataLayers(buildMapStyle(fields));

export const drawWith = ({ store }: Awaited<ReturnType<typeof startApp>>, shown: ReactNode) =>
  render(shown, {
    wrapper: ({ children }) => <OnPhone store={store}>{children}</OnPhone>,
  });
