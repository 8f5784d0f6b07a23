import { LineStringLayer } from '@/features/map/components/layers/LineStringLayer';
import { MarkerLayer } from '@/features/map/components/layers/MarkerLayer';
import { OffsetLineLayer } from '@/features/map/components/layers/OffsetLineLayer';
import { PolygonAreaLayer } from '@/features/map/components/layers/PolygonAreaLayer';
import { withStableLayerIds } from '@/features/map/rules/layerIds';
import * as kinds from '@/features/map/rules/locationFeatures';
import { locationFeaturesToMakers } from '@/features/map/rules/mapFeatures';
import type { LocationFeature } from '@/features/map/types';

/** Each feature in the layer of its kind. `id` parts several of these on one map. */
export const LocationLayers = ({ id, features }: { id: string; features: LocationFeature[] }) => {
  const markers = locationFeaturesToMakers(features.filter(kinds.isMarkerLocationFeature));
  return (
    <>
      <PolygonAreaLayer idPrefix={id} features={features.filter(kinds.isPolygonLocationFeature)} />
      <MarkerLayer viewOnly features={withStableLayerIds(markers, `${id}-marker`)} />
      <LineStringLayer idPrefix={id} features={features.filter(kinds.isLineLocationFeature)} />
      <OffsetLineLayer idPrefix={id} features={features.filter(kinds.isCollectionLocationFeature)} />
    </>
  );
};
