import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon';
import { mapKeys, omit } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import { entriesOf } from '@/core/general';
import type {
  LngLat,
  MapDataLayer,
  MapStyleJurisdiction,
  RawMapDataLayer,
  RawMapStyle,
  RawStyleLayer,
  Sprite,
  StyleLayer,
} from '../types';

type Style = Record<string, unknown>;

const toCamelCase = (key: string) =>
  (/[a-z]/.test(key) ? key : key.toLowerCase()).replace(/-([a-z])/g, (_, letter: string) => letter.toUpperCase());

/** Leaves out `visibility`, because only the user's choice decides whether a layer is shown. */
export const rawStyleObjectToMapFormat = (properties: Style): Style =>
  omit(
    mapKeys(properties, (_, key) => toCamelCase(key)),
    ['visibility'],
  );

export const genericRawFillLayerStyleToMapFormat = (paint?: Style, layout?: Style): Style => ({
  ...rawStyleObjectToMapFormat(paint ?? {}),
  ...rawStyleObjectToMapFormat(layout ?? {}),
});

const withLayerStyle = (layer: RawStyleLayer): StyleLayer => ({
  ...layer,
  layerStyle: genericRawFillLayerStyleToMapFormat(layer.paint, layer.layout),
});

const toMapDataLayer = ({ layers, ...rest }: RawMapDataLayer): MapDataLayer => ({
  ...rest,
  layerGroups: entriesOf(layers?.groups).map(({ default: selected, ...group }) => ({
    ...group,
    selected: selected ?? undefined,
    groupName: group.name,
    layers: entriesOf(group.layers).map(withLayerStyle),
  })),
  standaloneLayers: entriesOf(layers?.ungrouped).map((layer) => ({
    ...withLayerStyle(layer),
    selected: Boolean(layer.metadata?.['aerowynd:default']),
  })),
});

export const rawMapStyleToMapDataLayers = (style: RawMapStyle): MapDataLayer[] =>
  entriesOf(style.dataLayers).map(toMapDataLayer);

export const getLayersOfJurisdiction = (layers: MapDataLayer[], jurisdictionId: number | null | undefined) =>
  layers.filter(({ airspaceJurisdictionIds }) => airspaceJurisdictionIds?.some((id) => id === jurisdictionId));

const holds = (jurisdiction: MapStyleJurisdiction, position: LngLat) => {
  try {
    return booleanPointInPolygon(position, jurisdiction.boundary);
  } catch {
    return false; // no boundary, or one that cannot be read
  }
};

export const findJurisdictionIdAt = (jurisdictions: MapStyleJurisdiction[], position: LngLat): number | null =>
  jurisdictions.find((jurisdiction) => holds(jurisdiction, position))?.id ?? null;

/** The addresses of the images by name. If two sprites have the same name, the first one counts. */
export const getSpriteImages = (sprites: Sprite[]): Record<string, string> =>
  Object.fromEntries(
    entriesOf(sprites)
      .reverse()
      .map(({ id, url }) => [id, BASE_URL + url]),
  );
