import { omit } from 'es-toolkit';
import { type LocationFeature, type LocationFeatureProperties, LocationFeatureType, type MapFeature } from '../types';
import { getFeatureKind, isCircleLocationFeature } from './circles';

// ---- map features to location features

/** Properties of map features that never leave the device. */
const LOCAL_ONLY_FEATURE_PROPERTIES = ['id', 'name', 'type', 'radius', 'centerPosition', 'category'];

export const stripLocalOnlyFeatureProperties = (
  properties?: LocationFeatureProperties | null,
): LocationFeatureProperties | undefined => (properties ? omit(properties, LOCAL_ONLY_FEATURE_PROPERTIES) : undefined);

export const featureToLocationFeature = ({ geometry, properties }: MapFeature): LocationFeature => ({
  name: properties?.name ?? '',
  type: properties?.type as LocationFeatureType,
  geometry,
  properties: stripLocalOnlyFeatureProperties(properties),
});

export const featuresToLocationFeatures = (features?: MapFeature[] | null): LocationFeature[] =>
  (features ?? [])
    .filter(({ geometry, properties }) => geometry && properties?.type)
    .map((feature) => featureToLocationFeature(feature));

export const flightAreaLocationFeatures = (features?: MapFeature[] | null): LocationFeature[] =>
  featuresToLocationFeatures(features?.filter(isFlightAreaFeature));

// ---- kinds

/** Whether the feature is a flight area. Also recognises kinds that are newer than this version of the app. */
export const isFlightAreaFeature = (feature?: LocationFeature | MapFeature | null): boolean => {
  const kind = getFeatureKind(feature);
  return typeof kind === 'string' && (kind === LocationFeatureType.FLIGHT_AREA || kind.endsWith('_FLIGHT_AREA'));
};

/** Whether notices are searched for in the area of the feature. */
export const isLotamIntersectableFeature = (feature?: LocationFeature | MapFeature | null): boolean =>
  isFlightAreaFeature(feature) || String(getFeatureKind(feature)).includes('FLIGHT_PATH');

const MARKERS = [
  LocationFeatureType.RP,
  LocationFeatureType.OBSERVER,
  LocationFeatureType.TAKEOFF_LANDING,
  LocationFeatureType.LANDING,
  LocationFeatureType.TAKEOFF,
  LocationFeatureType.POINT_OF_INTEREST,
];
const LINES = [LocationFeatureType.FLIGHT_PATH_LINE, LocationFeatureType.GENERAL_LINE];
const POLYGONS = [
  LocationFeatureType.FLIGHT_AREA,
  LocationFeatureType.NO_FLY,
  LocationFeatureType.DANGER,
  LocationFeatureType.AREA_OF_INTEREST,
];
const OFFSET_LINES = [
  LocationFeatureType.OFFSET_DANGER_AREA,
  LocationFeatureType.OFFSET_FLIGHT_AREA,
  LocationFeatureType.OFFSET_NO_FLY_AREA,
];

// These tell in which layers a map draws a feature. A feature may belong to several.
export const isMarkerLocationFeature = ({ type }: LocationFeature) => MARKERS.includes(type);
export const isPointLocationFeature = (feature: LocationFeature) =>
  isMarkerLocationFeature(feature) || feature.geometry?.type === 'Point';
export const isLineLocationFeature = ({ type, geometry }: LocationFeature) =>
  LINES.includes(type) || geometry?.type === 'LineString';
export const isPolygonLocationFeature = ({ type, geometry }: LocationFeature) =>
  POLYGONS.includes(type) && geometry?.type === 'Polygon';
export const isOffsetLineLocationFeature = ({ type }: LocationFeature) => OFFSET_LINES.includes(type);
export const isCollectionLocationFeature = (feature: LocationFeature) =>
  isOffsetLineLocationFeature(feature) || isCircleLocationFeature(feature);
