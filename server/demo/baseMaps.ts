import type { FeatureCollection, Position } from 'geojson';
import type { Bounds } from '../geometry';

type BaseMap = { ground: string; grid: string };
const baseMaps: { [name: string]: BaseMap } = {
  'streets-v11': { ground: '#eef0e6', grid: '#c9cfbd' },
  'satellite-streets-v11': { ground: '#37492f', grid: '#5d7353' },
  'light-v10': { ground: '#f6f6f4', grid: '#dcdcd8' },
};

/** Lines every tenth of a degree over all jurisdictions, and ten times as dense where the demo flies. */
const grid = (): FeatureCollection => {
  const lines = ([west, south, east, north]: Bounds, step: number): Position[][] => {
    const between = (from: number, to: number) =>
      Array.from({ length: Math.round((to - from) / step) + 1 }, (_, i) => Number((from + i * step).toFixed(3)));
    return [
      ...between(west, east).map((x) => [
        [x, south],
        [x, north],
      ]),
      ...between(south, north).map((y) => [
        [west, y],
        [east, y],
      ]),
    ];
  };
  const feature = (dense: boolean, coordinates: Position[][]): FeatureCollection['features'][number] => ({
    type: 'Feature',
    properties: { dense },
    geometry: { type: 'MultiLineString', coordinates },
  });
  return {
    type: 'FeatureCollection',
    features: [
      feature(false, lines([146, -36.5, 153, -33.5], 0.1)),
      feature(true, lines([149, -35.4, 149.3, -35.2], 0.01)),
    ],
  };
};

/** A map without any outside data; undefined when no map has this name. */
export const baseMapStyle = (name: string, publicUrl: string) => {
  const colours = baseMaps[name];
  if (!colours) return undefined;
  return {
    version: 8,
    name,
    glyphs: `${publicUrl}/map/fonts/{fontstack}/{range}.pbf`,
    sources: { grid: { type: 'geojson', data: grid() } },
    layers: [
      { id: 'ground', type: 'background', paint: { 'background-color': colours.ground } },
      {
        id: 'grid',
        type: 'line',
        source: 'grid',
        filter: ['!', ['get', 'dense']],
        paint: { 'line-color': colours.grid, 'line-width': 1.5 },
      },
      {
        id: 'dense-grid',
        type: 'line',
        source: 'grid',
        minzoom: 10,
        filter: ['get', 'dense'],
        paint: { 'line-color': colours.grid, 'line-width': 0.75 },
      },
    ],
  };
};
