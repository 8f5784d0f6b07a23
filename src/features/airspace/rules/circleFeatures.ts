import { getLocationGeometryCenter } from '@/features/map/rules/centres';
import { isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import { initAirspaceCheckMarker, isCheckMarker } from '@/features/map/rules/mapFeatures';
import type { LngLat, MapFeature } from '@/features/map/types';
import { initCircle } from '@/features/planMission/rules/flightArea';
import {
  type AirspaceCheckParameters,
  DefaultAirspaceCheckRadiusInMeter,
  DefaultFeatureSearchRadiusInMeter,
} from '../types';

export const findMarkerPosition = (features: MapFeature[]): LngLat | null =>
  getLocationGeometryCenter(features.find(isCheckMarker)?.geometry);

/** The features that a tap on the map checks and draws. */
export const featuresAround = (position: LngLat, parameters?: Partial<AirspaceCheckParameters>) => {
  const circle = (radius: number) => (radius ? [initCircle(position, radius)] : undefined);
  const area = circle(parameters?.radius ?? DefaultAirspaceCheckRadiusInMeter) ?? [];
  return {
    queryFeatures: [...area, initAirspaceCheckMarker(position)],
    nearbyFeatures: circle(parameters?.nearestFeatureSearchRadiusMeters ?? DefaultFeatureSearchRadiusInMeter),
  };
};

/** The markers with one new circle around the old centre; null if no feature has a position. */
export const withRadius = (features: MapFeature[], radius: number): MapFeature[] | null => {
  const middle =
    features.find(isCheckMarker) ??
    features.find(({ geometry }) => geometry?.type === 'Point') ??
    features.find(isFlightAreaFeature) ??
    features[0];
  const centre = getLocationGeometryCenter(middle?.geometry);
  return centre && [...features.filter(isCheckMarker), initCircle(centre, radius)];
};
