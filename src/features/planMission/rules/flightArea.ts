import { circle } from '@turf/circle';
import { isValidCoordinate } from '@/core/general';
import type { DeviceLocation } from '@/features/device/types';
import { coordinateToPosition, getLocationGeometryCenter, getRadiusFromFlightArea } from '@/features/map/rules/centres';
import {
  createCircleGeometryCollection,
  DEFAULT_CIRCLE_STEPS,
  getFeatureKind,
  isCircleLocationFeature,
  isValidPosition,
} from '@/features/map/rules/circles';
import { extractFlightAreaPolygons } from '@/features/map/rules/geometry';
import { featureToLocationFeature, isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import {
  type Coordinate,
  DEFAULT_FLIGHT_AREA_RADIUS_METRES,
  FLIGHT_AREA_FEATURE_NAME,
  type LngLat,
  type LocationFeature,
  LocationFeatureType,
  type MapFeature,
} from '@/features/map/types';
import { randomId } from '@/platform/randomId';
import type { NewMissionLocation } from '../types';

type PlannedLocation = NewMissionLocation | null | undefined;
type Radius = number | null | undefined;

const isPositive = (radius: unknown): radius is number => Number.isFinite(radius) && Number(radius) > 0;

// ---- drawing

/** The circular flight area of a plan. It is a plain polygon if the map has been moved past the 180th meridian. */
export const initCircle = (centre: LngLat, radiusMetres: number): MapFeature => {
  const properties = { name: FLIGHT_AREA_FEATURE_NAME, radiusMetres, id: randomId() };
  const geometry = createCircleGeometryCollection(centre, radiusMetres);
  if (geometry)
    return { type: 'Feature', geometry, properties: { ...properties, type: LocationFeatureType.CIRCLE_FLIGHT_AREA } };
  const perimeter = circle(centre, radiusMetres / 1000, { steps: DEFAULT_CIRCLE_STEPS, units: 'kilometers' });
  return { ...perimeter, properties: { ...properties, type: LocationFeatureType.FLIGHT_AREA } };
};

export const resolveFallbackFlightAreaRadius = (first?: Radius, second?: Radius): number =>
  [first, second].find(isPositive) ?? DEFAULT_FLIGHT_AREA_RADIUS_METRES;

export const createFlightAreaLocationFeature = (
  position: unknown,
  radius?: Radius,
  name: string = FLIGHT_AREA_FEATURE_NAME,
): LocationFeature | null =>
  isValidPosition(position)
    ? { ...featureToLocationFeature(initCircle(position, resolveFallbackFlightAreaRadius(radius))), name }
    : null;

/** A circle for a location without features, around its centre or else the device's position, `fallback`. */
export const buildDefaultFlightArea = (
  location: PlannedLocation,
  fallback?: { longitude: number | null; latitude: number | null } | null,
): MapFeature | null => {
  if (!location || location.featureCollection?.length || location.features?.length || location.backendLocation)
    return null;
  const centre = [location.centralCoordinate, location.backendLocationCenter, fallback].find(isValidCoordinate);
  const position = coordinateToPosition(centre);
  return position && initCircle(position, resolveFallbackFlightAreaRadius(location.flightAreaRadius));
};

/** Replaces all flight areas by one new circle, which comes first. Without `centre` it takes their centre. */
export const applyFlightAreaRadius = (
  features: MapFeature[] | null | undefined,
  centre: LngLat | Coordinate | null | undefined,
  radius: Radius,
): MapFeature[] => {
  const list = [...(features ?? [])];
  const position = Array.isArray(centre)
    ? centre
    : (coordinateToPosition(centre) ?? getLocationGeometryCenter(list.find(isFlightAreaFeature)?.geometry));
  if (!isValidPosition(position) || !isPositive(radius)) return list;
  return [initCircle(position, radius), ...list.filter((feature) => !isFlightAreaFeature(feature))];
};

// ---- reading

/** The radius in metres; null if the location is not a single circle that could be resized. */
export const getPlannedLocationRadius = (location: PlannedLocation): number | null => {
  if (!location) return null;
  if (isPositive(location.flightAreaRadius)) return location.flightAreaRadius;
  const { features, featureCollection, backendLocation } = location;
  const drawn = [features, featureCollection, [backendLocation]]
    .map((list) =>
      (list ?? []).filter((feature) => {
        const kind = getFeatureKind(feature);
        return kind && kind !== 'Feature';
      }),
    )
    .find((list) => list.length > 0);
  if (!drawn?.every(isCircleLocationFeature)) return null;
  const areas = drawn.filter(isFlightAreaFeature);
  const radius = areas.length === 1 ? getRadiusFromFlightArea(areas[0]) : null;
  return isPositive(radius) ? radius : null;
};

/** @public The form has the radius at hand and asks that itself. */
export const isPlannedLocationRadiusEditable = (location: PlannedLocation) =>
  getPlannedLocationRadius(location) !== null;

export const hasPlannedLocationGeometry = (location: PlannedLocation): boolean => {
  if (!location) return false;
  const { featureCollection, features, backendLocation, centralCoordinate, backendLocationCenter } = location;
  const drawn = [...(featureCollection ?? []), ...(features ?? []), ...(backendLocation ? [backendLocation] : [])];
  return (
    extractFlightAreaPolygons(drawn).length > 0 ||
    isValidCoordinate(centralCoordinate) ||
    isValidCoordinate(backendLocationCenter)
  );
};

/** Undefined if the plan has no location and the device does not know its position either. */
export const isPlannedLocationValid = (
  location: PlannedLocation,
  deviceCoordinate?: DeviceLocation['coordinates'] | null,
): boolean | undefined => {
  if (hasPlannedLocationGeometry(location)) return true;
  return isValidCoordinate(deviceCoordinate) ? false : undefined;
};

/** The features to send to the server. If none have been drawn, a flight area around the device. */
export const getLocationCommandFeatures = (
  features: LocationFeature[] | null | undefined,
  deviceLocation: { position: Coordinate | null } | null | undefined,
  name = '',
  firstRadius?: Radius,
  secondRadius?: Radius,
): LocationFeature[] => {
  const drawn = (features ?? []).filter(({ geometry }) => geometry);
  if (drawn.length > 0) return drawn;
  const position = coordinateToPosition(deviceLocation?.position);
  const area = createFlightAreaLocationFeature(
    position,
    resolveFallbackFlightAreaRadius(firstRadius, secondRadius),
    name,
  );
  return area ? [area] : [];
};
