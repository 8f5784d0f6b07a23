import type { Point } from 'geojson';
import { randomId } from '@/platform/randomId';
import { type LngLat, type LocationFeature, LocationFeatureType, type MapFeature, type SymbolStyle } from '../types';
import { getBoundsCentre, getLocationGeometryCenter } from './centres';
import { isPointLocationFeature } from './locationFeatures';

/**
 * If the type is "text", `icon` is the text to draw. Otherwise the type names an icon font, and `icon` one of its
 * icons.
 */
type MarkerIcon = { icon: string; iconType: string };

const ICONS: { [kind in LocationFeatureType]?: MarkerIcon } = {
  [LocationFeatureType.RP]: { icon: 'RP', iconType: 'text' },
  [LocationFeatureType.OBSERVER]: { icon: 'S', iconType: 'text' },
  [LocationFeatureType.TAKEOFF_LANDING]: { icon: 'plane-departure', iconType: 'FontAwesome5' },
  [LocationFeatureType.TAKEOFF]: { icon: 'plane-departure', iconType: 'FontAwesome5' },
  [LocationFeatureType.LANDING]: { icon: 'plane-arrival', iconType: 'FontAwesome5' },
  [LocationFeatureType.POINT_OF_INTEREST]: { icon: 'POI', iconType: 'text' },
};
const UNKNOWN_ICON: MarkerIcon = { icon: '?', iconType: 'text' };

export const getIcon = (kind: LocationFeatureType): MarkerIcon => ICONS[kind] ?? UNKNOWN_ICON;

// ---- markers

export const locationFeatureToMarker = ({ name, type, geometry }: LocationFeature): MapFeature => ({
  type: 'Feature',
  geometry,
  properties: { name, type, ...getIcon(type), category: 'customised_marker', id: randomId() },
});
export const locationFeaturesToMakers = (features: LocationFeature[]): MapFeature[] =>
  features.map(locationFeatureToMarker);

const KINDS_BY_ICON: Record<string, LocationFeatureType | undefined> = {
  RP: LocationFeatureType.RP,
  'plane-departure': LocationFeatureType.TAKEOFF_LANDING,
  'plane-arrival': LocationFeatureType.LANDING,
};
export const markerIconToType = (icon: unknown): LocationFeatureType =>
  KINDS_BY_ICON[String(icon)] ?? LocationFeatureType.OBSERVER;

export const markerToLocationFeature = ({ geometry, properties }: MapFeature): LocationFeature => ({
  name: properties?.name ?? '',
  type: markerIconToType(properties?.icon),
  geometry,
});
export const markersToLocationFeatures = (features: MapFeature[]): LocationFeature[] =>
  features.map(markerToLocationFeature);

const CHECK_MARKER = 'airspace_check_marker';
export const isCheckMarker = ({ properties }: MapFeature) => properties?.category === CHECK_MARKER;

/** The marker for the place at which the airspace is checked. */
export const initAirspaceCheckMarker = (position: LngLat): MapFeature<Point> => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates: position },
  properties: { category: CHECK_MARKER, icon: null, iconType: null, name: '', id: randomId() },
});

// ---- lines and areas; `symbol` is the style of their label

export const locationFeatureToFeature = (
  { name, type, geometry, properties }: LocationFeature,
  symbol?: SymbolStyle,
): MapFeature => ({
  type: 'Feature',
  geometry,
  properties: {
    ...properties,
    name,
    type,
    centerPosition: getLocationGeometryCenter(geometry) ?? undefined,
    id: (properties?.id as string | undefined) ?? randomId(),
    symbol,
  },
});

export const locationFeaturesToFeatures = (features?: (LocationFeature | null)[] | null): MapFeature[] =>
  (features ?? [])
    .filter((feature): feature is LocationFeature => Boolean(feature?.geometry))
    .map((feature) =>
      isPointLocationFeature(feature) ? locationFeatureToMarker(feature) : locationFeatureToFeature(feature),
    );

export const locationFeatureToPolygon = (feature: LocationFeature, symbol?: SymbolStyle): MapFeature => {
  const { geometry, properties, type } = locationFeatureToFeature(feature, symbol);
  const centerPosition = getBoundsCentre(geometry) ?? properties?.centerPosition;
  return { type, geometry, properties: { ...properties, centerPosition, id: randomId() } };
};
export const locationFeaturesToPolygons = (features: LocationFeature[], symbol?: SymbolStyle): MapFeature[] =>
  features.map((feature) => locationFeatureToPolygon(feature, symbol));

export const locationFeatureToPolygonWithId = (
  { name, type, geometry, properties }: LocationFeature,
  symbol?: SymbolStyle,
): MapFeature => ({
  type: 'Feature',
  geometry,
  properties: {
    name,
    type,
    centerPosition: getBoundsCentre(geometry) ?? undefined,
    id: properties?.id as string | undefined,
    symbol,
  },
});
export const locationFeaturesToPolygonsWithId = (features: LocationFeature[], symbol?: SymbolStyle): MapFeature[] =>
  features.map((feature) => locationFeatureToPolygonWithId(feature, symbol));
