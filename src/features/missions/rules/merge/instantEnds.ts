import { type DisplayableMission, type LeftLandings, type MissionResult, MissionType } from '../../types';
import { isEndSent, isLandedBefore } from '../ends';
import { isLater, sameInstant } from '../instants';
import { hasOtherDevices, isHeldElsewhere } from '../primaryDevice';
import { isSameInstantFlight } from './flightGuesses';

// An instant mission is itself a flight, and its end is the landing. The rules in this file decide whose time counts
// if two crews, or a crew and the office, have given one.

/**
 * Whether the mission is itself a flight, as instant missions and their backups are. The backup of a backup no longer
 * tells its original type, so it counts if it has no flights.
 */
export const isMissionAFlight = (
  { type, originalMissionType, sorties }: DisplayableMission,
  local: Pick<LeftLandings, 'sorties'>,
): boolean =>
  [type, originalMissionType].includes(MissionType.INSTANT_MISSION) ||
  (originalMissionType === MissionType.ORVANE_BACKUP && sorties.length + local.sorties.length === 0);

export const hasInstantFlight = (mission: DisplayableMission, local: Omit<LeftLandings, 'id'>): boolean => {
  const hasStart = !local.actualStartTime || isSameInstantFlight(mission, local);
  return !isMissionAFlight(mission, local) || (hasStart && Boolean(mission.actualEndTime || !local.actualEndTime));
};

/** The end that follows from a duration entered by the crew, as long as it is still to be sent. */
const findCorrectedEnd = ({ correctedEnd, actualEndTime }: MissionResult): string | undefined =>
  sameInstant(correctedEnd, actualEndTime) ? correctedEnd : undefined;

export const hasUnsentDuration = (mission: DisplayableMission, local: MissionResult): boolean => {
  const end = findCorrectedEnd(local);
  return Boolean(end) && !sameInstant(end, mission.actualEndTime);
};

/**
 * Whether the server's landing was entered by somebody who did not know of the one made here: the server had none
 * before, and no other device has flown the mission.
 */
export const isLandingUnknown = (
  mission: DisplayableMission,
  { knownPlan }: MissionResult,
  deviceIdentifier: string,
): boolean => !knownPlan?.actualEndTime && !hasOtherDevices(mission, deviceIdentifier);

/**
 * Whether another device's landing counts instead of the one made here. If both devices have timed the same flight,
 * the first landing counts. If each took off separately, the last one does.
 */
const isLandedElsewhere = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  if (mission.type !== MissionType.INSTANT_MISSION || !local.actualEndTime) return false;
  if (!isHeldElsewhere(mission, deviceIdentifier)) return false;
  return sameInstant(mission.actualStartTime, local.actualStartTime)
    ? isLandedBefore(mission, local.actualEndTime)
    : isLater(mission.actualEndTime, local.actualEndTime);
};

/** Chooses between two ends of a mission. With `givesWay` the server's normally replaces the one from here. */
export const findEnd = (
  mission: DisplayableMission,
  local: MissionResult,
  deviceIdentifier: string,
  givesWay: boolean,
): string | null | undefined => {
  const corrected = findCorrectedEnd(local);
  if (corrected) return corrected;
  if (mission.actualEndTime && isEndSent(local)) return mission.actualEndTime;
  // The office may have completed an instant mission without knowing that it had already landed here.
  const isOwn = givesWay
    ? isMissionAFlight(mission, local) &&
      isLandedBefore(local, mission.actualEndTime) &&
      isLandingUnknown(mission, local, deviceIdentifier)
    : !isLandedElsewhere(mission, local, deviceIdentifier);
  return (isOwn ? local : mission).actualEndTime;
};
