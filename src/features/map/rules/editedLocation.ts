import { intersects } from '@/features/notices/rules/intersections';
import {
  buildDefaultFlightArea,
  initCircle,
  resolveFallbackFlightAreaRadius,
} from '@/features/planMission/rules/flightArea';
import type { NewMissionLocation } from '@/features/planMission/types';
import type { LngLat, MapFeature } from '../types';
import { coordinateToPosition, getLocationGeometryCenter, getRadiusFromFlightArea } from './centres';
import { extractFlightAreaPolygons } from './geometry';
import { isFlightAreaFeature } from './locationFeatures';
import { initAirspaceCheckMarker, isCheckMarker, locationFeaturesToFeatures } from './mapFeatures';

/** The flight areas that are checked and saved, followed by the marker of the check. */
export type FlightAreaEdit = {
  features: MapFeature[];
  /** Null where they are no single circle. */
  radius: number | null;
};

const withMarker = (features: MapFeature[], centre: LngLat | null) =>
  centre ? [...features, initAirspaceCheckMarker(centre)] : features;

/** All that a location holds, as a map draws it. */
export const getStoredFeatures = ({ featureCollection, features, backendLocation }: NewMissionLocation) => {
  if (featureCollection?.length) return featureCollection;
  if (features?.length) return locationFeaturesToFeatures(features);
  return backendLocation ? [backendLocation] : [];
};

/** Whether the drawn flight areas have nothing in common with the location's. Only what can be compared tells. */
export const isAnotherPlace = (location: NewMissionLocation, drawn: MapFeature[] | null): boolean => {
  const [before, after] = [getStoredFeatures(location), drawn].map(extractFlightAreaPolygons);
  if (!before?.length || !after?.length) return false;
  try {
    return !before.some((old) => after.some((area) => intersects(old, area)));
  } catch {
    return false;
  }
};

export const toAreaEdit = (area: MapFeature, radius: number): FlightAreaEdit => ({
  features: withMarker([area], getLocationGeometryCenter(area.geometry)),
  radius,
});

export const toCircleEdit = (centre: LngLat, radius: number) => toAreaEdit(initCircle(centre, radius), radius);

/** The circle that a new plan begins with, as large as it is drawn. */
export const toDefaultEdit = (area: MapFeature | null): FlightAreaEdit | null =>
  area && toAreaEdit(area, resolveFallbackFlightAreaRadius(getRadiusFromFlightArea([area])));

/** The location's own flight areas, unchanged; null where it has none. */
export const toStoredEdit = (location: NewMissionLocation): FlightAreaEdit | null => {
  const areas = getStoredFeatures(location).filter(isFlightAreaFeature);
  const centre = coordinateToPosition(location.centralCoordinate) ?? getLocationGeometryCenter(areas[0]?.geometry);
  if (areas.length === 0 || !centre) return null;
  return {
    features: withMarker(areas, centre),
    radius: areas.length === 1 ? getRadiusFromFlightArea(areas) : null,
  };
};

/** A location that the organisation has saved is checked whole, and has no radius. */
export const toSavedLocationCheck = (location: NewMissionLocation): FlightAreaEdit => ({
  features: withMarker(getStoredFeatures(location), coordinateToPosition(location.backendLocationCenter)),
  radius: null,
});

/** What a check of the location is about: a plan without a drawn area is flown around its centre. */
export const toLocationCheck = (location: NewMissionLocation): FlightAreaEdit | null => {
  if (location.backendLocation) return toSavedLocationCheck(location);
  const around = buildDefaultFlightArea(location);
  return around
    ? toAreaEdit(around, resolveFallbackFlightAreaRadius(location.flightAreaRadius))
    : toStoredEdit(location);
};

/** An edit replaces the flight areas alone: markers, paths and other areas stay. */
export const applyEdit = (stored: MapFeature[], { features }: FlightAreaEdit): MapFeature[] => [
  ...features,
  ...stored.filter((feature) => !isFlightAreaFeature(feature) && !isCheckMarker(feature)),
];
