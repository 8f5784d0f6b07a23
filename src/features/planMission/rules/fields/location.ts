import { distance } from '@turf/distance';
import { compact } from 'es-toolkit';
import { isValidCoordinate } from '@/core/general';
import { isServerRegisteredId } from '@/core/ids';
import type { DeviceLocation } from '@/features/device/types';
import { DDToDMS } from '@/features/map/rules/coordinateText';
import type { Coordinate } from '@/features/map/types';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import type { PositionCoordinates } from '@/platform/position/types';
import { type NewMissionLocation, PlanMissionTitles } from '../../types';
import { NEW_MISSION_FORM_ERROR_MESSAGES as MESSAGES } from '../constants';
import { isPlannedLocationValid } from '../flightArea';

/** The centre of the plan's location. A longitude or latitude of exactly 0 counts as missing. */
export const getPlannedCentre = (location: NewMissionLocation): Coordinate | null => {
  const centre = location.backendLocationCenter ?? location.centralCoordinate;
  return isValidCoordinate(centre) && centre.longitude !== 0 && centre.latitude !== 0 ? centre : null;
};

export type LocationFacts = {
  location: NewMissionLocation;
  draftName: string | null;
  mission: Pick<DisplayableMission, 'location'> | null | undefined;
  deviceCoordinate: DeviceLocation['coordinates'] | null;
  isConnected: boolean;
  /** False also while the plan has not been checked yet. */
  hasCheckFailed: boolean;
};

export const getLocationRow = ({ location, mission, ...facts }: LocationFacts) => {
  const centre = getPlannedCentre(location);
  const message = compact([
    !centre && MESSAGES.REQUIRED,
    !centre && isPlannedLocationValid(location, facts.deviceCoordinate) === undefined && MESSAGES.GPS_NOT_AVAILABLE,
    !centre && !facts.isConnected && MESSAGES.OFFLINE,
    facts.hasCheckFailed && MESSAGES.AIRSPACE_CHECK_NOT_AVAILABLE,
  ]).join(' | ');
  const label = PlanMissionTitles.TITLE_LOCATION_VALID;
  if (!centre) {
    const offersDevicePosition = mission?.location?.features?.length === 0 && !location.featureCollection?.length;
    return { title: label, subtitle: '', message, coordinates: null, offersDevicePosition };
  }
  return {
    title: location.name || facts.draftName || 'Unnamed',
    subtitle: label,
    message,
    coordinates: `${DDToDMS(centre.latitude, false)}   ${DDToDMS(centre.longitude, true)}`,
    offersDevicePosition: false,
  };
};

/**
 * The id of the server's mission that gets the plan's location. Null if the selected mission is another one, such as
 * the source of a clone.
 */
export const getLocationOwnerId = (selectedId: MissionId | undefined, planId: MissionId | null): number | null =>
  isServerRegisteredId(selectedId) && selectedId === planId ? selectedId : null;

/** Whether a new position is the same as the stored one, within their accuracy. */
export const isWithinAccuracy = ({ coordinates, position }: DeviceLocation, found: PositionCoordinates) =>
  isValidCoordinate(coordinates) &&
  distance([coordinates.longitude, coordinates.latitude], [found.longitude, found.latitude], { units: 'meters' }) <=
    Math.max(found.accuracy ?? 0, position?.accuracy ?? 0);

export const getLinkState = (facts: { isBusy: boolean; hasFix: boolean; hasTimedOut: boolean }) => {
  if (facts.isBusy) return { text: 'Setting location…', action: null };
  if (facts.hasFix) return { text: 'Use current location', action: 'use' } as const;
  if (facts.hasTimedOut) return { text: 'GPS unavailable — tap to retry', action: 'retry' } as const;
  return { text: 'Waiting for GPS', action: null };
};
