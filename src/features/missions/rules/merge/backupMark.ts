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
import { findServed, isSameTakeOff, isWipedOut, toTraffic } from './flightGuesses';
import { hasInstantFlight, isItsOwnFlight, isLandingUnknown } from './instantEnds';
import { isOwnCancellation } from './ownEnd';
import { isAtWork } from './unsent';

export const NO_BACKUP_MARK = {
  forBackup: undefined,
  forBackupMessage: undefined,
  originalMissionId: undefined,
  refusedVersion: undefined,
} satisfies Partial<MissionResult>;

/** Another device's post has wiped out what was flown here, or put its own flight in that place, and none can bring it back. */
const hasLostFlight = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean => {
  if (!isClosedToPosts(mission.status) || mission.status === MissionStatus.DELETED) return false;
  const traffic = toTraffic(mission, local, deviceIdentifier);
  return local.sorties.some((held) => {
    if (!held.takeOff) return false;
    const served = findServed(mission.sorties, held);
    // The mark stays until the crew decides.
    return served ? !isSameTakeOff(served, held) : local.forBackup || isWipedOut(held, traffic);
  });
};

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
  isPastDraft(local.status) && // nothing of a draft is at stake, and the comparison takes its time
  local.dirty &&
  Boolean(local.editedFields) &&
  toFlight(updateMissionResultDraftRecords(mission, local)) !== toFlight(local);

/**
 * The record of an instant mission holds one flight. Others have completed it with theirs, while the crew here has flown or
 * prepares another, or the office has done so without knowing of the landing made here.
 */
const isCompletedWithout = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean => {
  const { status, actualEndTime } = mission;
  if (status !== MissionStatus.COMPLETED || !local.dirty || !isItsOwnFlight(mission, local)) return false;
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

/** Why the crew's work can't go on in the mission, by what the server's copy says. */
const findCause = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  if (isClosedToPosts(mission.status) || isCompletedWithout(mission, local, deviceIdentifier))
    return BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION;
  const isChanged = isPastReadyToFly(local.status) && getMissionHasBeenChanged(mission, local);
  return isChanged || isOtherFlight(mission, local) ? BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED : undefined;
};

/** Only the office finalises or deletes a mission: what the crew has saved since belongs to one that had been completed. */
const toCrewStatus = (status: MissionStatus) => (isFinalisedOrDeleted(status) ? MissionStatus.COMPLETED : status);

/** The copy with the mark that the server's copy gives cause for, or without one. */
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
  // A closed mission tells itself why a post was refused.
  const isStillRefused = !isClosedToPosts(mission.status) && !isLater(mission.modificationTime, local.refusedVersion);
  // Without a known plan an earlier version of the app has set the mark, perhaps for a change that no longer shows.
  return local.forBackup && local.knownPlan && !isStillRefused ? { ...local, ...NO_BACKUP_MARK } : local;
};
