import { partition, uniqBy } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import type { AirspaceCheckParameters, AirspaceCheckResult, ValidDataset } from '@/features/airspace/types';
import type { MapLayer, ShapeSourceProps, VectorSourceProps } from '@/platform/map/types';
import { LayerType, type MapDataLayer, type MapSource, type StyleLayer } from '../types';
import { getLayersOfJurisdiction } from './mapStyle';
import { normalizeTokens, setDynamicForSourceTile, setDynamicForSourceUrl, type UrlToken } from './sourceTokens';

export type DataSource = ({ type: 'geojson' } & ShapeSourceProps) | ({ type: 'vector' } & VectorSourceProps);

type Inputs = {
  mapDataLayers: MapDataLayer[];
  jurisdictionId: number | null | undefined;
  validDatasets: ValidDataset[];
  result?: AirspaceCheckResult | null;
  parameters?: Partial<AirspaceCheckParameters>;
};

const DRAWN_TYPES: string[] = [
  LayerType.FILL_LAYER,
  LayerType.LINE_LAYER,
  LayerType.SYMBOL_LAYER,
  LayerType.CIRCLE_LAYER,
];
export const isDrawnLayer = <Layer extends StyleLayer>(layer: Layer): layer is Layer & Pick<MapLayer, 'type'> =>
  DRAWN_TYPES.includes(layer.type);

const getTokens = ({ validDatasets, result, parameters }: Inputs): UrlToken[] => {
  const inUtc = (time?: string) => time && new Date(time).toJSON();
  const ofCheck = {
    start_time: inUtc(parameters?.startTime),
    end_time: inUtc(parameters?.endTime),
    ruleset: parameters?.ruleset,
  };
  return [
    ...normalizeTokens(validDatasets, entriesOf(result?.airspaceDatasetList)),
    ...Object.entries(ofCheck).flatMap(([key, value]) => (value ? [{ key, value }] : [])),
  ];
};

/** After an airspace check, the datasets that it has used are hidden, except those for an automated authorisation. */
const getHiddenDatasets = (result: Inputs['result']): string[] => {
  const kept = Object.values(result?.automatedAuthorisationLayerGroups ?? {}).flat();
  return entriesOf(result?.airspaceDatasetList)
    .map(({ identifier }) => identifier)
    .filter((identifier) => identifier && !kept.includes(identifier));
};

/** From the bottom of the map to the top: the fills of datasets, the other fills, all other layers. */
const getSelectedLayers = ({ standaloneLayers, layerGroups }: MapDataLayer, hiddenDatasets: string[]) => {
  const layers = [
    ...standaloneLayers.filter(({ selected }) => selected),
    ...layerGroups
      .filter(({ selected, identifier }) => selected && !hiddenDatasets.includes(identifier))
      .flatMap((group) => group.layers),
  ].filter(isDrawnLayer);
  const [fills, others] = partition(layers, ({ type }) => type === LayerType.FILL_LAYER);
  return [...partition(fills, ({ id }) => String(id).includes('_data_')).flat(), ...others];
};

const toMapLayer = (layer: StyleLayer & Pick<MapLayer, 'type'>): MapLayer => ({
  id: layer.id,
  type: layer.type,
  style: layer.layerStyle,
  filter: layer.filter ?? undefined,
  sourceLayer: layer['source-layer'] ?? undefined,
  minZoom: layer.minzoom ?? undefined,
  maxZoom: layer.maxzoom ?? undefined,
});

/** Whether the text is a valid address. On iOS, the app crashes if a source has an invalid one. */
const isAddress = (text: string) => /^(https?|mapbox):\/\/[\w.,-]+(:\d+)?([/?#][!-~]*)?$/i.test(text);

/** Undefined while a placeholder in the address has no value. */
const getAddress = (source: MapSource, tokens: UrlToken[]) => {
  if (source.url) {
    const { url = '', allResolved } = setDynamicForSourceUrl(source, tokens);
    return allResolved && isAddress(url) ? { url } : undefined;
  }
  if (source.type !== 'vector') return undefined;
  const { tiles, allResolved } = setDynamicForSourceTile(source, tokens);
  return allResolved && tiles.length > 0 && tiles.every(isAddress) ? { tiles } : undefined;
};

const toDataSource = (source: MapSource, tokens: UrlToken[]): DataSource | undefined => {
  const address = getAddress(source, tokens);
  if (!address) return undefined;
  const common = { id: source.id, layers: [], ...address };
  if (source.type === 'geojson') return { type: 'geojson', ...common, maxZoom: source.maxZoomLevel ?? undefined };
  if (source.type !== 'vector') return undefined;
  return { type: 'vector', ...common, minZoom: source.minzoom ?? undefined, maxZoom: source.maxzoom ?? undefined };
};

/**
 * The sources that a map draws for the organisation, from the bottom to the top. Data layers that name the same source
 * share it.
 */
export const getDataSources = (inputs: Inputs): DataSource[] => {
  const tokens = getTokens(inputs);
  const hiddenDatasets = getHiddenDatasets(inputs.result);
  const drawn = new Map<string, DataSource>();
  for (const dataLayer of getLayersOfJurisdiction(inputs.mapDataLayers, inputs.jurisdictionId)) {
    const selected = getSelectedLayers(dataLayer, hiddenDatasets);
    for (const given of entriesOf(dataLayer.sources)) {
      const source = drawn.get(given.id) ?? toDataSource(given, tokens);
      if (!source) continue;
      const own = selected.filter((layer) => layer.source === given.id).map(toMapLayer);
      drawn.set(given.id, { ...source, layers: uniqBy([...source.layers, ...own], ({ id }) => id) });
    }
  }
  return [...drawn.values()];
};
