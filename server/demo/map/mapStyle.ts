import type { FeatureCollection } from 'geojson';
import { circleAround } from '../../geometry';
import type { MapStyle, StyleLayer } from '../../types';
import { jurisdictions } from '../jurisdictions';
import { places } from '../places';

const layer = (id: string, name: string, type: StyleLayer['type'], more: Partial<StyleLayer>): StyleLayer => ({
  id,
  name,
  type,
  source: 'airspace',
  ...more,
});
const TEMPLATE = '<h5>{{NAME}}</h5><p>{{NOTE}}</p>';
const ofLayer = (id: string) => ['==', ['get', 'layerId'], id];
const ofShape = (shape: string) => ['==', ['geometry-type'], shape];

/** `url` and `tiles` are paths on this server. */
export const mapStyle: MapStyle = {
  jurisdictions: jurisdictions.map(({ id, boundary }) => ({ id, boundary })),
  spriteList: [{ id: 'aerodrome', url: '/sprites/aerodrome.png' }],
  dataLayers: [
    {
      name: 'Airspace',
      airspaceJurisdictionIds: [1],
      selected: true,
      sources: [
        { id: 'airspace', type: 'geojson', url: '/mapdata/airspace.geojson?v={aus_airspace}', maxZoomLevel: 14 },
        { id: 'grid', type: 'vector', tiles: ['/mapdata/grid/{z}/{x}/{y}.pbf?v={aus_grid}'], minzoom: 8, maxzoom: 14 },
      ],
      layers: {
        groups: [
          {
            name: 'Controlled airspace',
            identifier: 'aus_airspace',
            default: true,
            layers: [
              layer('aus_data_controlled', 'Controlled airspace', 'fill', {
                filter: ofLayer('aus_data_controlled'),
                paint: { 'fill-color': '#1565c0', 'fill-opacity': 0.15 },
                metadata: { 'aerowynd:template': TEMPLATE },
              }),
              layer('aus_controlled_border', 'Border', 'line', {
                filter: ofLayer('aus_data_controlled'),
                paint: { 'line-color': '#1565c0', 'line-width': 2 },
                layout: { 'line-join': 'round' },
              }),
            ],
          },
          {
            name: 'Grid',
            identifier: 'aus_grid',
            default: false,
            layers: [
              layer('aus_grid_cells', 'Cells', 'line', {
                source: 'grid',
                'source-layer': 'cells',
                paint: { 'line-color': '#546e7a', 'line-width': 1 },
              }),
            ],
          },
        ],
        ungrouped: [
          layer('aus_aerodromes', 'Aerodromes', 'circle', {
            filter: ofLayer('aus_aerodromes'),
            paint: {
              'circle-radius': 8,
              'circle-color': '#6a1b9a',
              'circle-stroke-color': '#ffffff',
              'circle-stroke-width': 2,
            },
            metadata: { 'aerowynd:default': true, 'aerowynd:template': TEMPLATE },
          }),
        ],
      },
    },
    {
      name: 'Notices',
      airspaceJurisdictionIds: jurisdictions.map(({ id }) => id),
      sources: [],
      layers: {
        groups: [],
        ungrouped: [
          layer('lotam_fill', 'Areas', 'fill', {
            source: 'notices',
            filter: ofShape('Polygon'),
            paint: { 'fill-color': ['coalesce', ['get', 'colour'], '#ef6c00'], 'fill-opacity': 0.25 },
          }),
          layer('lotam_line', 'Borders', 'line', {
            source: 'notices',
            filter: ofShape('Polygon'),
            paint: { 'line-color': ['coalesce', ['get', 'colour'], '#ef6c00'], 'line-width': 2 },
          }),
          layer('lotam_symbol', 'Signs', 'symbol', {
            source: 'notices',
            filter: ofShape('Point'),
            layout: { 'icon-image': ['get', 'icon'], 'icon-size': 0.5, 'icon-allow-overlap': true },
          }),
        ],
      },
    },
  ],
};

/** The map's data, by the name in the address. */
export const mapData: { [name: string]: FeatureCollection } = {
  airspace: {
    type: 'FeatureCollection',
    features: [
      {
        type: 'Feature',
        geometry: circleAround(places.aerodrome, 700),
        properties: {
          sourceId: 'airspace',
          layerId: 'aus_data_controlled',
          NAME: 'Burrow Lake control zone',
          NOTE: 'From the ground to 2,500 feet. Ask the tower before you fly.',
        },
      },
      {
        type: 'Feature',
        geometry: { type: 'Point', coordinates: places.aerodrome },
        properties: {
          sourceId: 'airspace',
          layerId: 'aus_aerodromes',
          NAME: 'Burrow Lake (YBBB)',
          NOTE: 'Tower 118.7, open from 6 am to 8 pm.',
        },
      },
    ],
  },
};
