import { escape as escapeHtml, uniqBy } from 'es-toolkit';
import type { Feature } from 'geojson';
import type { MapDataLayer, StyleLayer } from '../types';

export type FeatureProperties = Record<string, unknown>;

const NAME_PROPERTIES = ['LOCATION NAME', 'NAME', 'name'];

/**
 * The properties of all features that have a name. A map reports a feature once for each layer and tile in which it
 * lies, so duplicates are removed.
 */
export const getNamedProperties = (features?: Feature[] | null): FeatureProperties[] => {
  const records = (features ?? []).map(({ properties }): FeatureProperties => properties ?? {});
  return NAME_PROPERTIES.flatMap((name) =>
    uniqBy(
      records.filter((record) => record[name]),
      (record) => record[name],
    ),
  );
};

export const isNoticeFeature = ({ id }: FeatureProperties) => String(id).includes('lotam-id:');

const findTemplate = (dataLayers: MapDataLayer[], { sourceId, layerId }: FeatureProperties) => {
  const isOwn = ({ source, id }: StyleLayer) => source === sourceId && id === layerId;
  const templateOf = (layer?: StyleLayer) => layer?.metadata?.['aerowynd:template'];
  const standalone = dataLayers.flatMap(({ standaloneLayers }) => standaloneLayers);
  const grouped = dataLayers.flatMap(({ layerGroups }) => layerGroups.flatMap(({ layers }) => layers));
  return templateOf(standalone.find(isOwn)) || templateOf(grouped.findLast(isOwn));
};

const PLACEHOLDER = /\{\{(.*?)\}\}/g;
/** A heading that holds nothing but one placeholder. */
const HEADING = /<h5> *\{\{([^{}\n]*)\}\} *<\/h5>/g;

/**
 * The HTML template of the feature's layer, filled in with the feature's values. Undefined if there is no template, or
 * no value for its heading.
 */
export const getFeatureHtml = (dataLayers: MapDataLayer[], properties: FeatureProperties): string | undefined => {
  const template = findTemplate(dataLayers, properties);
  if (!template || typeof template !== 'string') return undefined;
  const read = (name = '') => properties[name.trim()] ?? undefined;
  if ([...template.matchAll(HEADING)].some(([, name]) => read(name) === undefined)) return undefined;
  const filled = template.replace(PLACEHOLDER, (_, name: string) => escapeHtml(String(read(name) ?? '')));
  return `<div>${filled.replace(/[\r\n]/g, '')}</div>`;
};
