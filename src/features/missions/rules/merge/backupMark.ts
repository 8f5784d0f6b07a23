import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import type { DisplayableMission, MissionResult } from '../../types';
import { isTimerRunning } from '../flights/currentFlight';
import { hasLanded } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { isLater, sameInstant } from '../instants';
import { hasOnlyLookedOn, isHeldElsewhere } from '../primaryDevice';
import { hasMissionEnded, isClosedToPosts, isPastDraft, isPastReadyToFly } from '../status';
import { getMissionHasBeenChanged } from './changes';
import { isEndedHere } from './ownEnd';

export const NO_BACKUP_MARK = {
  forBackup: undefined,
  forBackupMessage: undefined,
  originalMissionId: undefined,
  refusedVersion: undefined,
} satisfies Partial<MissionResult>;

/** Something here is not finished: unsent work, or a flight in the air. */
export const isAtWork = (local: MissionResult) => local.dirty || isTimerRunning(local);

/** The flight that is in the air here may have been landed by another device. */
const isLandedElsewhere = ({ sorties = [] }: Partial<DisplayableMission>, local: MissionResult) => {
  const current = local.sorties.at(-1);
  const twin = current && findTwin(sorties, current);
  return Boolean(twin && hasLanded(twin) && sameInstant(twin.startTime, current.startTime));
};

/**
 * Whether this device has something to back up: unsent work, or a mission that its crew is still flying. Another crew's
 * would become a second mission.
 */
export const isAtStake = (
  mission: Partial<DisplayableMission>,
  local: MissionResult,
  deviceIdentifier: string,
): boolean =>
  local.dirty || (isTimerRunning(local) && !isLandedElsewhere(mission, local))
    ? isPastDraft(local.status)
    : isPastReadyToFly(local.status) &&
      !hasMissionEnded(local.status) &&
      !isHeldElsewhere(mission, deviceIdentifier) &&
      !hasOnlyLookedOn(mission, deviceIdentifier);

/** Why the crew's work can't go on in the mission, by what the server's copy says. */
const findCause = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  if (!isAtStake(mission, local, deviceIdentifier) || isEndedHere(mission, local)) return undefined;
  if (isClosedToPosts(mission.status)) return BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION;
  return isPastReadyToFly(local.status) && getMissionHasBeenChanged(mission, local)
    ? BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED
    : undefined;
};

/** The copy with the mark that the server's copy gives cause for, or without one. */
export const withBackupMark = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  const forBackupMessage = findCause(mission, local, deviceIdentifier);
  if (forBackupMessage) return { ...local, forBackup: true, forBackupMessage, originalMissionId: mission.id };
  const isStillRefused = local.refusedVersion && !isLater(mission.modificationTime, local.refusedVersion);
  // Without a known plan an earlier version of the app has set the mark, perhaps for a change that no longer shows.
  return local.forBackup && local.knownPlan && !isStillRefused ? { ...local, ...NO_BACKUP_MARK } : local;
};
