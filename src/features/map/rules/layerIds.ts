import type { MapFeature } from '../types';

export type LayerIdOptions = {
  /** Whether the features keep their own ids. */
  withId?: boolean;
  /**
   * Without a prefix, the features get new ids whenever their list changes, and the map creates new sources for them.
   */
  idPrefix?: string;
};

export const withStableLayerIds = (features: MapFeature[], prefix: string): MapFeature[] =>
  features.map((feature, index) => ({ ...feature, properties: { ...feature.properties, id: `${prefix}-${index}` } }));

export const resolveLayerIds = (shapes: MapFeature[], { withId, idPrefix }: LayerIdOptions): MapFeature[] =>
  !withId && idPrefix ? withStableLayerIds(shapes, idPrefix) : shapes;

/** Adds the prefix to ids that only count the features of one list. They would clash if a map shows several lists. */
export const prefixed = (idPrefix: string | undefined, id: string) => (idPrefix ? `${idPrefix}-${id}` : id);
