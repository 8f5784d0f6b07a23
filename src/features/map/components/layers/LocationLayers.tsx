import type { ReactNode } from 'react';
import { withStableLayerIds } from '../../rules/layerIds';
import * as kinds from '../../rules/locationFeatures';
import { locationFeaturesToMakers } from '../../rules/mapFeatures';
import type { LocationFeature } from '../../types';
import { LineStringLayer } from './LineStringLayer';
import { MarkerLayer } from './MarkerLayer';
import { OffsetLineLayer } from './OffsetLineLayer';
import { PolygonAreaLayer } from './PolygonAreaLayer';

type Props = {
  features: LocationFeature[];
  /** Must be unique if a map has several `LocationLayers`. */
  id: string;
  markerId?: string;
  /** Whether the map has no other `LocationLayers`. The ids of the lines then have no prefix. */
  isAlone?: boolean;
  /** Drawn above the areas and lines, and below the names of the markers. */
  children?: ReactNode;
};

/** Draws a location, each feature in the layer for its kind. */
export const LocationLayers = ({ features, id, markerId, isAlone, children }: Props) => {
  const markers = locationFeaturesToMakers(features.filter(kinds.isMarkerLocationFeature));
  const lineId = isAlone ? undefined : id;
  return (
    <>
      <PolygonAreaLayer idPrefix={id} features={features.filter(kinds.isPolygonLocationFeature)} />
      <LineStringLayer idPrefix={lineId} features={features.filter(kinds.isLineLocationFeature)} />
      <OffsetLineLayer idPrefix={lineId} features={features.filter(kinds.isCollectionLocationFeature)} />
      {children}
      <MarkerLayer viewOnly features={withStableLayerIds(markers, markerId ?? `${id}-marker`)} />
    </>
  );
};
