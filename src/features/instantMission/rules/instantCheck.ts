import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon';
import { distance } from '@turf/distance';
import type { Polygon, Position } from 'geojson';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { DefaultAirspaceCheckRadiusInMeter, DefaultFlyHeightInFeet } from '@/features/airspace/types';
import { getPolygonGeometry } from '@/features/map/rules/geometry';
import type { LngLat } from '@/features/map/types';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { type InstantAirspaceCheckParameters, type InstantMissionState, LOCATION_RECHECK_THRESHOLD_M } from '../types';

type Stored = InstantMissionState['airspaceCheckParameters'];

/** Whether a check has been made. Until then, the parameters hold at most the user's height and radius. */
export const isOfACheck = (stored: Stored): stored is InstantAirspaceCheckParameters => Boolean(stored?.startTime);

export const toCheckSettings = (stored: Stored) => ({
  maximumHeight: stored?.maximumHeight ?? DefaultFlyHeightInFeet,
  radius: stored?.radius ?? DefaultAirspaceCheckRadiusInMeter,
});

export const drawFlightArea = (centre: Position, radius: number) =>
  getPolygonGeometry(initCircle(centre as LngLat, radius).geometry) as Polygon;

export const toCheckParameters = (centre: LngLat, stored: Stored): InstantAirspaceCheckParameters => {
  const settings = toCheckSettings(stored);
  return {
    startTime: nowToTheSecond(),
    duration: SECONDS_IN_AN_HOUR,
    flightArea: drawFlightArea(centre, settings.radius),
    flightAreaCenter: centre,
    sunsetAndRise: stored?.sunsetAndRise,
    ...settings,
  };
};

/** Whether the device has hardly moved, so that nothing has to be asked again. */
export const isSamePlace = (known: LngLat | undefined, position: LngLat): boolean =>
  known !== undefined && distance(known, position) < LOCATION_RECHECK_THRESHOLD_M / 1000;

/** Whether the stored check covers this position: in the checked circle, or too close to its centre to check again. */
export const isCheckedAt = (position: Position, stored: Stored): boolean =>
  isOfACheck(stored) &&
  distance(stored.flightAreaCenter, position, { units: 'meters' }) <=
    Math.max(toCheckSettings(stored).radius, LOCATION_RECHECK_THRESHOLD_M);

type Coordinates = { longitude?: number | null; latitude?: number | null } | null | undefined;

/**
 * The centre for the next check; stays the same while the device is close to it. Measured from the centre and not from
 * the last position, so that slow drift adds up.
 */
export const moveCentre = (centre: LngLat | undefined, coordinates: Coordinates): LngLat | undefined => {
  const { longitude, latitude } = coordinates ?? {};
  if (typeof longitude !== 'number' || typeof latitude !== 'number') return undefined;
  const position: LngLat = [longitude, latitude];
  return isSamePlace(centre, position) ? centre : position;
};

export const isOutside = (centre: LngLat, boundary: Polygon | null | undefined): boolean =>
  Boolean(boundary && !booleanPointInPolygon(centre, boundary));
