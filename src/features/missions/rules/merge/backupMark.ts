import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import { filterFormResponsesForSync } from '@/features/documentation/rules/unsentAnswers';
import { toFlight } from '@/features/planMission/rules/flight';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { updateMissionResultDraftRecords } from '../conversion';
import { isLater, sameInstant } from '../instants';
import { hasOnlyLookedOn, isHeldElsewhere } from '../primaryDevice';
import { hasMissionEnded, isClosedToPosts, isFinalisedOrDeleted, isPastDraft, isPastReadyToFly } from '../status';
import { isAllOnServer } from './allOnServer';
import { getMissionHasBeenChanged } from './changes';
import { findServed, isReplaced, isSameTakeOff, isWipedOut, toPostHistory } from './flightGuesses';
import { hasInstantFlight, isLandingUnknown, isMissionAFlight } from './instantEnds';
import { isOwnCancellation } from './ownEnd';
import { isAtWork } from './unsent';

export const NO_BACKUP_MARK = {
  forBackup: undefined,
  forBackupMessage: undefined,
  originalMissionId: undefined,
  refusedVersion: undefined,
} satisfies Partial<MissionResult>;

/**
 * Whether a flight of this device is missing in a mission that takes no more posts, because another device's post has
 * removed or replaced it.
 */
const hasLostFlight = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean => {
  if (!isClosedToPosts(mission.status) || mission.status === MissionStatus.DELETED) return false;
  const history = toPostHistory(mission, local, deviceIdentifier);
  return local.sorties.some((held) => {
    if (!held.takeOff) return false;
    const served = findServed(mission.sorties, held);
    // If the copy is already marked, it stays so until the crew decides.
    if (!served) return local.forBackup || isWipedOut(held, history);
    return !isSameTakeOff(served, held) || isReplaced(served, held, history);
  });
};

/**
 * Whether there is anything to back up: work that the server lacks, or a mission that the crew here is still at.
 * Another crew's mission would only be duplicated. Without the server's record, all unfinished work counts.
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

/** Whether the office has planned another flight since the crew started the draft without a connection. */
const isOtherFlight = (mission: DisplayableMission, local: MissionResult): boolean =>
  isPastDraft(local.status) && // drafts need no backup, and the comparison is slow
  local.dirty &&
  Boolean(local.editedFields) &&
  toFlight(updateMissionResultDraftRecords(mission, local)) !== toFlight(local);

/**
 * Whether an instant mission has been completed without the flight made or prepared here. Its record holds only one
 * flight: another device may have completed it with its own, or the office without knowing of the landing here.
 */
const isCompletedWithout = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean => {
  const { status, actualEndTime } = mission;
  if (status !== MissionStatus.COMPLETED || !local.dirty || !isMissionAFlight(mission, local)) return false;
  if (local.status === MissionStatus.ON_SITE)
    return Object.values(filterFormResponsesForSync(local.formResponses)).some((answers) =>
      answers?.some(({ submittedTime }) => isLater(submittedTime, actualEndTime)),
    );
  const isLandingLost =
    local.status === MissionStatus.DONE_FLYING &&
    isLandingUnknown(mission, local, deviceIdentifier) &&
    !sameInstant(actualEndTime, local.actualEndTime);
  return isLandingLost || !hasInstantFlight(mission, local);
};

/** The message that tells the crew why it can't go on in the mission. Undefined if it can. */
const findCause = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  if (isClosedToPosts(mission.status) || isCompletedWithout(mission, local, deviceIdentifier))
    return BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION;
  const isChanged = isPastReadyToFly(local.status) && getMissionHasBeenChanged(mission, local);
  return isChanged || isOtherFlight(mission, local) ? BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED : undefined;
};

/**
 * A backup never takes the office's status. What the crew saves after the office has finalised or deleted the mission
 * is backed up as a completed one.
 */
const toCrewStatus = (status: MissionStatus) => (isFinalisedOrDeleted(status) ? MissionStatus.COMPLETED : status);

/**
 * Marks the working copy for backup if the server's copy gives a reason, and removes a mark that no longer applies.
 */
export const withBackupMark = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  const forBackupMessage = findCause(mission, local, deviceIdentifier);
  if (forBackupMessage && isAtStake(mission, local, deviceIdentifier) && !isOwnCancellation(mission, local))
    return {
      ...local,
      status: toCrewStatus(local.status),
      forBackup: true,
      forBackupMessage,
      originalMissionId: mission.id,
    };
  // After a refused post the mark stays until the mission has changed. This does not matter for a closed mission: its
  // status is the reason for the mark.
  const isStillRefused = !isClosedToPosts(mission.status) && !isLater(mission.modificationTime, local.refusedVersion);
  // Without `knownPlan` an earlier version of the app has set the mark. It stays, as its reason may not show.
  return local.forBackup && local.knownPlan && !isStillRefused ? { ...local, ...NO_BACKUP_MARK } : local;
};
