import { map } from '@/platform/map';
import type { MapLayer } from '@/platform/map/types';
import { isValidPosition } from '../../rules/circles';
import { LocationFeatureType, type MapFeature } from '../../types';
import { Marker } from './Marker';

type Props = { features: MapFeature[]; viewOnly?: boolean };

/**
 * With more points of interest, all markers are drawn as the map's own simple pins: so many views would slow the map
 * down.
 */
const MOST_POINTS_OF_INTEREST = 30;

/** A transparent image, as large as a pin. */
const SPACE = { pinSpace: require('@/assets/imgs/missionPlanning/pinSpace.png') };

/**
 * The names of the markers. The map leaves out a name that would cover another name or a pin. It does not know the
 * pins themselves, so a transparent image marks the space of each.
 */
const namesOf = (id: string): MapLayer[] => [
  {
    id: `${id}-text`,
    type: 'symbol',
    style: {
      textField: ['get', 'name'],
      textSize: 14,
      textAnchor: 'top',
      textOffset: [0, 0.2],
      textPadding: 1,
      textLetterSpacing: 0.05,
      textColor: 'white',
      textHaloColor: 'black',
      textHaloWidth: 1.5,
    },
  },
  {
    id: `${id}-space`,
    type: 'symbol',
    style: { iconImage: 'pinSpace', iconAnchor: 'bottom', iconPadding: 0, iconAllowOverlap: true },
  },
];

const isPointOfInterest = ({ properties }: MapFeature) =>
  properties?.type === LocationFeatureType.POINT_OF_INTEREST && properties.iconType === 'text';

/** Markers cannot be edited, so they are drawn only in a view-only layer. */
export const MarkerLayer = ({ features, viewOnly }: Props) => {
  if (!viewOnly) return null;
  const isCrowded = features.filter(isPointOfInterest).length > MOST_POINTS_OF_INTEREST;
  const markers = features.flatMap((feature) => {
    const { geometry, properties } = feature;
    if (!properties?.id || geometry?.type !== 'Point' || !isValidPosition(geometry.coordinates)) return [];
    return { feature, id: String(properties.id), position: geometry.coordinates, properties };
  });
  const namesId = `names-${markers[0]?.id}`;
  return (
    <>
      {markers.length > 0 && !isCrowded && (
        <>
          <map.Images images={SPACE} />
          <map.ShapeSource
            id={namesId}
            shape={{ type: 'FeatureCollection', features: markers.map(({ feature }) => feature) }}
            layers={namesOf(namesId)}
          />
        </>
      )}
      {markers.map(({ id, position, properties }) => (
        <map.Annotation key={id} id={id} position={position}>
          {isCrowded ? undefined : <Marker icon={properties} />}
        </map.Annotation>
      ))}
    </>
  );
};
