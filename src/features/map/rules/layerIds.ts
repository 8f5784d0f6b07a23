import type { MapFeature } from '../types';

export type LayerIdOptions = {
  /** The features keep their own ids. */
  withId?: boolean;
  /** Without one, features get new ids, and so new sources, whenever their list changes. */
  idPrefix?: string;
};

export const withStableLayerIds = (features: MapFeature[], prefix: string): MapFeature[] =>
  features.map((feature, index) => ({ ...feature, properties: { ...feature.properties, id: `${prefix}-${index}` } }));

export const resolveLayerIds = (shapes: MapFeature[], { withId, idPrefix }: LayerIdOptions): MapFeature[] =>
  !withId && idPrefix ? withStableLayerIds(shapes, idPrefix) : shapes;

/** For ids that count the features of one list, of which a map may show several. */
export const prefixed = (idPrefix: string | undefined, id: string) => (idPrefix ? `${idPrefix}-${id}` : id);
