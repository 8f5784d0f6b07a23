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
  /** Metres; null unless the flight area is a single circle. */
  radius: number | null;
};

const withMarker = (features: MapFeature[], centre: LngLat | null) =>
  centre ? [...features, initAirspaceCheckMarker(centre)] : features;

/** All features of a location, in the form that a map draws. */
export const getStoredFeatures = ({ featureCollection, features, backendLocation }: NewMissionLocation) => {
  if (featureCollection?.length) return featureCollection;
  if (features?.length) return locationFeaturesToFeatures(features);
  return backendLocation ? [backendLocation] : [];
};

/** Whether the drawn flight areas and those of the location do not overlap. False if they cannot be compared. */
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

/** An edit of the circle with which a new plan begins. It keeps the radius with which the circle is drawn. */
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

/** For a saved location of the organisation, all its features are checked, and there is no radius. */
export const toSavedLocationCheck = (location: NewMissionLocation): FlightAreaEdit => ({
  features: withMarker(getStoredFeatures(location), coordinateToPosition(location.backendLocationCenter)),
  radius: null,
});

/** The area to check for a location. If no area has been drawn, this is a circle around its centre. */
export const toLocationCheck = (location: NewMissionLocation): FlightAreaEdit | null => {
  if (location.backendLocation) return toSavedLocationCheck(location);
  const around = buildDefaultFlightArea(location);
  return around
    ? toAreaEdit(around, resolveFallbackFlightAreaRadius(location.flightAreaRadius))
    : toStoredEdit(location);
};

/** Replaces only the flight areas with the edited ones. Markers, paths and other areas stay. */
export const applyEdit = (stored: MapFeature[], { features }: FlightAreaEdit): MapFeature[] => [
  ...features,
  ...stored.filter((feature) => !isFlightAreaFeature(feature) && !isCheckMarker(feature)),
];
