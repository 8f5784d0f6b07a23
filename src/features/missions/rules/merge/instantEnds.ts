import { type DisplayableMission, type LeftLandings, type MissionResult, MissionType } from '../../types';
import { isEndSent, isLandedBefore } from '../ends';
import { isLater, sameInstant } from '../instants';
import { hasOtherDevices, isHeldElsewhere } from '../primaryDevice';
import { isSameInstantFlight } from './flightGuesses';

// An instant mission is its own flight: its end is the landing. Whose time counts, if two crews or the office have given one?

/** Whether the mission is its own flight. The backup of a backup does not tell. */
export const isItsOwnFlight = (
  { type, originalMissionType, sorties }: DisplayableMission,
  local: Pick<LeftLandings, 'sorties'>,
): boolean =>
  [type, originalMissionType].includes(MissionType.INSTANT_MISSION) ||
  (originalMissionType === MissionType.ORVANE_BACKUP && sorties.length + local.sorties.length === 0);

export const hasInstantFlight = (mission: DisplayableMission, local: Omit<LeftLandings, 'id'>): boolean => {
  const hasStart = !local.actualStartTime || isSameInstantFlight(mission, local);
  return !isItsOwnFlight(mission, local) || (hasStart && Boolean(mission.actualEndTime || !local.actualEndTime));
};

/** The end by a duration that the crew has told and that is still to be sent. */
const findCorrectedEnd = ({ correctedEnd, actualEndTime }: MissionResult): string | undefined =>
  sameInstant(correctedEnd, actualEndTime) ? correctedEnd : undefined;

export const hasUnsentDuration = (mission: DisplayableMission, local: MissionResult): boolean => {
  const end = findCorrectedEnd(local);
  return Boolean(end) && !sameInstant(end, mission.actualEndTime);
};

/** The server had no landing, and no other device can have made the one that stands there. */
export const isLandingUnknown = (
  mission: DisplayableMission,
  { knownPlan }: MissionResult,
  deviceIdentifier: string,
): boolean => !knownPlan?.actualEndTime && !hasOtherDevices(mission, deviceIdentifier);

/** Of one flight the first landing counts, of two that took off on their own the last. */
const isLandedElsewhere = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  if (mission.type !== MissionType.INSTANT_MISSION || !local.actualEndTime) return false;
  if (!isHeldElsewhere(mission, deviceIdentifier)) return false;
  return sameInstant(mission.actualStartTime, local.actualStartTime)
    ? isLandedBefore(mission, local.actualEndTime)
    : isLater(mission.actualEndTime, local.actualEndTime);
};

/** The end of a mission that others may have ended too. What stands here `gives way` if the server's copy is further on. */
export const findEnd = (
  mission: DisplayableMission,
  local: MissionResult,
  deviceIdentifier: string,
  givesWay: boolean,
): string | null | undefined => {
  const corrected = findCorrectedEnd(local);
  if (corrected) return corrected;
  if (mission.actualEndTime && isEndSent(local)) return mission.actualEndTime;
  // The office may have completed an instant mission without knowing that it had landed before.
  const isOwn = givesWay
    ? isItsOwnFlight(mission, local) &&
      isLandedBefore(local, mission.actualEndTime) &&
      isLandingUnknown(mission, local, deviceIdentifier)
    : !isLandedElsewhere(mission, local, deviceIdentifier);
  return (isOwn ? local : mission).actualEndTime;
};
