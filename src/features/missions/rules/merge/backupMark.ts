import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import { toFlight } from '@/features/planMission/rules/flight';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { updateMissionResultDraftRecords } from '../conversion';
import { isLater } from '../instants';
import { hasOnlyLookedOn, isHeldElsewhere } from '../primaryDevice';
import { hasMissionEnded, isClosedToPosts, isPastDraft, isPastReadyToFly } from '../status';
import { isAllOnServer } from './allOnServer';
import { getMissionHasBeenChanged } from './changes';
import { findServed, isWipedOut, toTraffic } from './flightGuesses';
import { isOwnCancellation } from './ownEnd';
import { isAtWork } from './unsent';

export const NO_BACKUP_MARK = {
  forBackup: undefined,
  forBackupMessage: undefined,
  originalMissionId: undefined,
  refusedVersion: undefined,
} satisfies Partial<MissionResult>;

/** Another device's post has wiped out what was flown here, and none can bring it back. The mark stays until the crew decides. */
const hasLostFlight = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean =>
  isClosedToPosts(mission.status) &&
  mission.status !== MissionStatus.DELETED &&
  local.sorties.some(
    (held) =>
      held.takeOff &&
      !findServed(mission.sorties, held) &&
      (local.forBackup || isWipedOut(held, toTraffic(mission, local, deviceIdentifier))),
  );

/**
 * Whether this device has something to back up: what the server lacks, or a mission that its crew is still at. Another crew's
 * would become a second mission. Without a record of the server's, whatever is not finished counts as lacking.
 */
export const isAtStake = (
  mission: DisplayableMission | undefined,
  local: MissionResult,
  deviceIdentifier: string,
): boolean => {
  const { devices } = mission ?? {};
  const isThere = mission
    ? isAllOnServer(mission, local) && !hasLostFlight(mission, local, deviceIdentifier)
    : !isAtWork(local);
  return isThere
    ? isPastReadyToFly(local.status) &&
        !hasMissionEnded(local.status) &&
        !isHeldElsewhere({ devices }, deviceIdentifier) &&
        !hasOnlyLookedOn({ devices }, deviceIdentifier)
    : isPastDraft(local.status);
};

/** The crew has started the draft without a connection, and the office has planned another flight since. */
const isOtherFlight = (mission: DisplayableMission, local: MissionResult): boolean =>
  isPastDraft(local.status) &&
  local.dirty &&
  Boolean(local.editedFields) &&
  toFlight(updateMissionResultDraftRecords(mission, local)) !== toFlight(local);

/** Why the crew's work can't go on in the mission, by what the server's copy says. */
const findCause = (mission: DisplayableMission, local: MissionResult) => {
  if (isClosedToPosts(mission.status)) return BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION;
  const isChanged = isPastReadyToFly(local.status) && getMissionHasBeenChanged(mission, local);
  return isChanged || isOtherFlight(mission, local) ? BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED : undefined;
};

/** The copy with the mark that the server's copy gives cause for, or without one. */
export const withBackupMark = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  const forBackupMessage = findCause(mission, local);
  if (forBackupMessage && isAtStake(mission, local, deviceIdentifier) && !isOwnCancellation(mission, local))
    return { ...local, forBackup: true, forBackupMessage, originalMissionId: mission.id };
  // A closed mission tells itself why a post was refused.
  const isStillRefused =
    !isClosedToPosts(mission.status) &&
    local.refusedVersion &&
    !isLater(mission.modificationTime, local.refusedVersion);
  // Without a known plan an earlier version of the app has set the mark, perhaps for a change that no longer shows.
  return local.forBackup && local.knownPlan && !isStillRefused ? { ...local, ...NO_BACKUP_MARK } : local;
};
