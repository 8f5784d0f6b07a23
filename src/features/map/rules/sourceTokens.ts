import type { AirspaceDataset, ValidDataset } from '@/features/airspace/types';
import type { MapSource } from '../types';

export type UrlToken = { key: string; value: string };

export const normalizeTokens = (validDatasets: ValidDataset[], airspaceDatasets: AirspaceDataset[]): UrlToken[] => [
  ...validDatasets.map(({ datasetIdentifier, value }) => ({ key: datasetIdentifier, value })),
  ...airspaceDatasets
    .filter(({ identifier }) => identifier)
    .map(({ identifier, version }) => ({ key: identifier, value: version ?? '' })),
];

const placeholdersIn = (url: string): string[] => url.match(/\{[^}]+\}/g) ?? [];

/** The placeholders that the map view itself fills in for each tile. */
const TILE_PLACEHOLDERS = ['{z}', '{x}', '{y}', '{quadkey}', '{bbox-epsg-3857}', '{ratio}'];

const fill = (template: string, tokens: UrlToken[]) => {
  let url = template;
  let matched = false;
  for (const { key, value } of tokens) {
    const parts = url.split(`{${key}}`);
    matched ||= parts.length > 1;
    url = parts.join(encodeURIComponent(value));
  }
  return { url, matched, hasToken: placeholdersIn(template).length > 0, left: placeholdersIn(url) };
};

export const setDynamicForSourceUrl = ({ url }: Pick<MapSource, 'url'>, tokens: UrlToken[]) => {
  if (!url) return { matched: false, hasToken: false, allResolved: true, url };
  const { left, ...filled } = fill(url, tokens);
  return { ...filled, allResolved: left.length === 0 };
};

export const setDynamicForSourceTile = (source: Pick<MapSource, 'tiles'> | undefined, tokens: UrlToken[]) => {
  const tiles = (source?.tiles ?? []).map((template) => fill(template, tokens));
  return {
    matched: tiles.length > 0 && tiles.every(({ matched, hasToken }) => matched || !hasToken),
    hasToken: tiles.some(({ hasToken }) => hasToken),
    allResolved: tiles.every(({ left }) => left.every((placeholder) => TILE_PLACEHOLDERS.includes(placeholder))),
    tiles: tiles.map(({ url }) => url),
  };
};
