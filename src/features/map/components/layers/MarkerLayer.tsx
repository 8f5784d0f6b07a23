import { map } from '@/platform/map';
import { isValidPosition } from '../../rules/circles';
import { LocationFeatureType, type MapFeature } from '../../types';
import { Marker } from './Marker';

type Props = { features: MapFeature[]; viewOnly?: boolean };

/** With more, all markers become the map's own pins: so many views would slow it down. */
const MOST_POINTS_OF_INTEREST = 30;

const isPointOfInterest = ({ properties }: MapFeature) =>
  properties?.type === LocationFeatureType.POINT_OF_INTEREST && properties.iconType === 'text';

/** Markers cannot be edited: a layer that is not view-only shows none. */
export const MarkerLayer = ({ features, viewOnly }: Props) => {
  if (!viewOnly) return null;
  const isCrowded = features.filter(isPointOfInterest).length > MOST_POINTS_OF_INTEREST;
  return features.map(({ geometry, properties }) => {
    if (!properties?.id || geometry?.type !== 'Point' || !isValidPosition(geometry.coordinates)) return null;
    const [longitude, latitude] = geometry.coordinates;
    return (
      <map.Annotation key={properties.id} id={String(properties.id)} position={[longitude, latitude]}>
        {isCrowded ? undefined : <Marker icon={properties} name={properties.name} />}
      </map.Annotation>
    );
  });
};
