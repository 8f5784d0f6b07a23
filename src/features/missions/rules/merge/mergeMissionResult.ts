import { difference, pick } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { filterFormResponsesForSync } from '@/features/documentation/rules/unsentAnswers';
import { MissionMainStep } from '@/features/missionWorkflow/types';
import {
  CalibratedMissionPrimaryDevice,
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '../../types';
import { toCrewRecords, updateMissionResultDraftRecords } from '../conversion';
import { isKnownHereAlone, isReportDue, isReporting, isReportOpen } from '../flights/currentFlight';
import { hasLanded, hasTakenOff, isBehind, isInTheAir } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { earlierOf, isLater, isOlder, sameInstant } from '../instants';
import { FLIGHT_FORMS } from '../missionStep';
import { calibrateMissionPrimaryDevice, hasOtherDevices, isHeldElsewhere, TAKEOVER_STEP } from '../primaryDevice';
import {
  compareMissionStatus,
  hasMissionEnded,
  isClosedToPosts,
  isMissionCancelled,
  isPastDraft,
  isPastFlying,
  isPastReadyToFly,
} from '../status';
import { withBackupMark } from './backupMark';
import { toKnownPlan } from './changes';
import { joinUnlisted, listUnsentDefects, mergeSignoffs } from './crewRecords';
import { toTraffic } from './flightGuesses';
import { findEnd } from './instantEnds';
import { mergeApprovalConditions, syncMissionResultApprovals, withoutOutdatedAcceptances } from './mergeApprovals';
import { mergeSorties } from './mergeSorties';
import { syncMissionResultDiscussions } from './messages';
import { asSent, isOwnEnd } from './ownEnd';
import { holdBackEdits, isCutOffDraft, withoutEdits } from './submission';
import { isAtWork } from './unsent';

/** Also when another device has taken over a flight of this one, to land it. */
const isToBeLanded = (local: MissionResult) =>
  isAtWork(local) || local.sorties.slice(-1).some((flight) => flight.takeOff && isInTheAir(flight));

/** The crew has edited the draft, or started it without a connection, and the server has still to hear of it. */
const isPlanUnsent = ({ status }: DisplayableMission, { dirty, editedFields }: MissionResult) =>
  dirty && editedFields && status === MissionStatus.DRAFT;

/** Nobody else lands a flight of a mission that has ended. */
const claimAgain = (
  { devices, status }: DisplayableMission,
  deviceIdentifier: string,
): LocalPrimaryDeviceInfo | undefined => {
  const entry = devices?.find((device) => device.deviceIdentifier === deviceIdentifier);
  return entry && hasMissionEnded(status) ? { ...entry, endTime: null, status: 'REQUIRE_UPDATE' } : undefined;
};

/**
 * Whether the merge has brought a flight of another crew that this device did not know, or not as far as it has come. What the
 * office adds has no start, and does not count. Where the other crew has the mission now (`isTheirs`), one that it only prepares
 * counts too. If both crews have flown one planned flight, the merge has made two of it, and this device's is the unknown one: it
 * has a new id.
 */
const isNews = (flight: Sortie, { sorties }: MissionResult, isTheirs: boolean) => {
  const known = findTwin(sorties, flight);
  return Boolean(flight.startTime || (isTheirs && !hasLanded(flight))) && (!known || isBehind(known, flight));
};

/**
 * Others have gone on with the mission, which the crew here did not know when it ended that or its flying. They may have taken
 * off just before this device took the mission over. An abort would also end what they do on the ground.
 */
const isFlownOnSince = (
  { status, modificationTime }: DisplayableMission,
  local: MissionResult,
  sorties: Sortie[],
  { isElsewhere, isTaken }: { isElsewhere: boolean; isTaken: boolean },
): boolean =>
  local.dirty &&
  isPastFlying(local.status) &&
  compareMissionStatus(status, local.status) < 0 &&
  ((isElsewhere && isMissionCancelled(local.status) && isLater(modificationTime, local.modificationTime)) ||
    sorties.some((flight) => isInTheAir(flight) || (isElsewhere && isNews(flight, local, isTaken))));

/** Where the crew is after the merge; undefined if its step is over. */
const findStep = (
  { status }: DisplayableMission,
  { missionStep, isReportBegun, sorties: before }: MissionResult,
  sorties: Sortie[],
  isAsked: boolean,
): MissionResult['missionStep'] => {
  const current = sorties.slice(-1);
  const step = isAsked && !current.some(isKnownHereAlone) ? TAKEOVER_STEP : missionStep;
  if (step?.missionSubStep === TAKEOVER_STEP.missionSubStep) {
    if (!hasMissionEnded(status)) return step;
    // Nobody takes over a mission that has ended.
    return isReportDue({ sorties, isReportBegun }) ? FLIGHT_FORMS : undefined;
  }
  // One that another device had left in the air has landed, and the crew is back at the flight that it prepares.
  if (step?.missionMainStep === MissionMainStep.IN_FLIGHT) return current.some(hasTakenOff) ? step : undefined;
  // The next would get the forms of a flight that others have removed.
  if (isReporting(step) && !findTwin(sorties, before.at(-1) ?? {})) return undefined;
  // The flight that was being prepared here may have been flown elsewhere, and one that is in the air there is to be landed.
  const isPreparing = step?.missionMainStep === MissionMainStep.PRE_FLIGHT;
  return current.some(isPreparing ? hasTakenOff : isInTheAir) ? undefined : step;
};

/** What another crew is flying or preparing. It goes on with that in the mission, so no backup takes it along. */
const listFlightsAtWorkElsewhere = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) =>
  isHeldElsewhere(mission, deviceIdentifier)
    ? mission.sorties.filter((served) => {
        const held = findTwin(local.sorties, served);
        return !hasLanded(served) && !held?.takeOff && !held?.dirty;
      })
    : [];

const mergeFlights = (
  mission: DisplayableMission,
  local: MissionResult,
  deviceIdentifier: string,
  step: MissionResult['missionStep'],
) => {
  const isForBackup = Boolean(local.forBackup);
  const isClosed = isClosedToPosts(mission.status);
  const theirs = local.forBackup ? listFlightsAtWorkElsewhere(mission, local, deviceIdentifier) : [];
  const served = difference(mission.sorties, theirs);
  const held = local.sorties.filter((sortie) => !findTwin(theirs, sortie));
  return mergeSorties(served, held, {
    skipped: local.skippedSorties,
    step,
    isOpen: !isClosed && !isForBackup,
    isForBackup,
    ...toTraffic(mission, local, deviceIdentifier),
  });
};

/** Who flies the mission, how its flights stand, and which copy is further on. */
const compare = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  const { calibration, info } = calibrateMissionPrimaryDevice(mission, local, deviceIdentifier);
  const isAsked = calibration === CalibratedMissionPrimaryDevice.TAKE_OVER_MANUALLY;
  const sorties = mergeFlights(mission, local, deviceIdentifier, isAsked ? TAKEOVER_STEP : local.missionStep);
  // Whoever has ended the mission meanwhile, or its flying, the flight that this device has in the air is landed first.
  const isUnlanded = isPastFlying(mission.status) && isToBeLanded(local) && sorties.slice(-1).some(isInTheAir);
  const isElsewhere = isHeldElsewhere(mission, deviceIdentifier);
  const isFlownOn = isFlownOnSince(mission, local, sorties, { isElsewhere, isTaken: isAsked });
  const lead = compareMissionStatus(mission.status, local.status, local.backToFly);
  // Two crews have ended it, each in another way, which has another summary.
  const isOtherEnd = lead === 0 && mission.status !== local.status;
  const isPlannedAgain =
    mission.status === MissionStatus.DRAFT && !isPastReadyToFly(local.status) && !isPlanUnsent(mission, local);
  return {
    sorties,
    isUnlanded,
    isFlownOn,
    isServerAhead: (lead > 0 && !isUnlanded) || isOtherEnd || isFlownOn || isPlannedAgain,
    isUnchanged: sameInstant(mission.modificationTime, local.modificationTime),
    localPrimaryDeviceInfo: info ?? (isUnlanded ? claimAgain(mission, deviceIdentifier) : undefined),
    missionStep: findStep(mission, local, sorties, isAsked),
  };
};
type Comparison = ReturnType<typeof compare>;

/**
 * A mission lasts from its first start to its last landing, whoever made them. Once its flying has ended, nobody flies what
 * was still being prepared.
 */
const settle = <R extends MissionResult>(merged: R, actualStartTime: MissionResult['actualStartTime']): R => {
  const hasFlown = isPastFlying(merged.status);
  const sorties = hasFlown ? merged.sorties.filter(hasTakenOff) : merged.sorties;
  if (!merged.dirty && !sorties.some(({ dirty }) => dirty)) return { ...merged, sorties };
  const isLast = (end: MissionResult['actualEndTime'], endTime: Sortie['endTime']) => end && isLater(endTime, end);
  return {
    ...merged,
    sorties,
    dirty: true,
    actualStartTime: earlierOf(actualStartTime, merged.actualStartTime),
    actualEndTime: sorties.reduce((end, { endTime }) => (isLast(end, endTime) ? endTime : end), merged.actualEndTime),
  };
};

const isSameWorkflow = (mission: DisplayableMission, local: MissionResult) =>
  mission.missionWorkflowVersion?.workflowId === local.missionWorkflowVersion?.workflowId;

const mergeAnswers = (mission: DisplayableMission, local: MissionResult) => {
  // The server's answers to a draft come with its documentation, which may fail.
  const areDrafts = mission.status === MissionStatus.DRAFT && local.status === MissionStatus.DRAFT;
  if (areDrafts || isPlanUnsent(mission, local) || isSameWorkflow(mission, local)) return local.formResponses;
  return local.dirty ? filterFormResponsesForSync(local.formResponses) : {};
};

/** A defect that is still to be sent goes with a completion. If another device has made that, this one repeats it. */
const isDefectLeft = (mission: DisplayableMission, local: MissionResult) =>
  mission.status === MissionStatus.COMPLETED && listUnsentDefects(mission, local).length > 0;

const progressOf = ({ status, outcome, actualEndTime }: MissionResult | DisplayableMission) => ({
  status,
  outcome,
  actualEndTime,
});

/** Also after others have ended the mission the crew first fills the forms of its own flight, unless others have done that. */
const hasFormsLeft = ({ status }: DisplayableMission, result: Pick<MissionResult, 'sorties' | 'missionStep'>) =>
  !isClosedToPosts(status) && isReporting(result.missionStep) && isReportOpen(result);

/** The working copy with the server's fields, but for what no copy of the server's tells. */
const takeServers = <R extends MissionResult>(mission: DisplayableMission, local: R, comparison: Comparison): R => {
  const { sorties, isUnlanded, isFlownOn, isServerAhead, localPrimaryDeviceInfo, missionStep } = comparison;
  return {
    // A plan follows the office also when its mission is ready: clones and backups are made of it.
    ...(local.draftDetails ? updateMissionResultDraftRecords(mission, local) : local),
    ...pick(mission, ['id', 'modificationTime', 'missionWorkflowVersion']),
    ...progressOf(mission),
    actualStartTime: mission.actualStartTime,
    ...toCrewRecords(mission),
    serviceabilitySignoff: mergeSignoffs(mission, local),
    formResponses: mergeAnswers(mission, local),
    approvalConditions: mergeApprovalConditions(mission, local),
    sorties,
    dirty: local.dirty || isUnlanded || isDefectLeft(mission, local),
    localPrimaryDeviceInfo,
    missionStep: isServerAhead && !hasFormsLeft(mission, { ...local, sorties, missionStep }) ? undefined : missionStep,
    ...(hasMissionEnded(mission.status) && !isOwnEnd(mission, local) && { knownEndTime: mission.actualEndTime }),
    ...(isFlownOn && { isFlownOn }),
  };
};

/** What the crew has done since: it gives way if the server's copy is further on, or if both have ended. */
const keepProgress = (
  mission: DisplayableMission,
  local: MissionResult,
  { isServerAhead }: Comparison,
  deviceIdentifier: string,
) => {
  const givesWay = isServerAhead || (mission.status === MissionStatus.COMPLETED && hasMissionEnded(local.status));
  const actualEndTime = findEnd(mission, local, deviceIdentifier, givesWay);
  return { ...(!givesWay && progressOf(local)), actualEndTime };
};

/** The server has had the start that stands here. Another one there is the office's, unless a late post may have brought it. */
const isStartCorrected = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean =>
  sameInstant(local.knownPlan?.actualStartTime, local.actualStartTime) && !hasOtherDevices(mission, deviceIdentifier);

/** Who takes the role does not change the mission's time, and an unsent claim may have to yield. */
const bringUpToDate = <R extends MissionResult>(local: R, comparison: Comparison): R => {
  const { sorties, localPrimaryDeviceInfo, missionStep } = comparison;
  const standing = { ...local, localPrimaryDeviceInfo, missionStep };
  if (local.dirty) return settle({ ...standing, sorties }, local.actualStartTime);
  const isAsked = missionStep?.missionSubStep === TAKEOVER_STEP.missionSubStep;
  return isAsked || local.localPrimaryDeviceInfo?.status === 'REQUIRE_UPDATE' ? standing : local;
};

/**
 * Merges a server copy into the working copy: one branch for each row of the table in docs/sync.md. Approvals and messages
 * have their own merges.
 */
export const mergeMissionResult = <R extends MissionResult>(
  mission: DisplayableMission,
  held: R,
  deviceIdentifier: string,
): R => {
  const local = withBackupMark(mission, held, deviceIdentifier);
  if (local.forBackup) return { ...local, sorties: mergeFlights(mission, local, deviceIdentifier, local.missionStep) };

  // Nothing of a draft is worth a backup: whoever has ended its planning wins.
  if (isCutOffDraft(mission, local)) return mergeMissionResult(mission, withoutEdits(local), deviceIdentifier);
  // What a closed mission lacks would have given the copy a mark.
  if (isClosedToPosts(mission.status) && local.dirty)
    return mergeMissionResult(mission, asSent(local), deviceIdentifier);

  const comparison = compare(mission, local, deviceIdentifier);
  if (comparison.isUnchanged && !comparison.isServerAhead) return bringUpToDate(local, comparison);
  const served = takeServers(mission, local, comparison);
  const start = isStartCorrected(mission, local, deviceIdentifier) ? mission.actualStartTime : local.actualStartTime;
  if (isToBeLanded(local))
    return settle(
      {
        ...served,
        ...(local.dirty && joinUnlisted(mission, local)),
        ...keepProgress(mission, local, comparison, deviceIdentifier),
      },
      start,
    );
  return settle(served, start);
};

/** The plan by which the crew works: not one that it has yet to decide about, nor that of a mission taken back into planning. */
const withKnownPlan = <R extends MissionResult>(mission: DisplayableMission, result: R): R => {
  const isPlannedAgain = mission.status === MissionStatus.DRAFT && isPastDraft(result.status);
  if (result.forBackup || isPlannedAgain) return result;
  const knownPlan = toKnownPlan(mission);
  return isSame(knownPlan, result.knownPlan) ? result : { ...result, knownPlan };
};

/** All that a server copy changes in the working copy. */
export const mergeServerMission = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  // A late answer to an old request: the table's first row.
  if (isOlder(mission, local)) return syncMissionResultDiscussions(mission, local);
  const result = withKnownPlan(mission, mergeMissionResult(mission, local, deviceIdentifier));
  const approved = withoutOutdatedAcceptances(mission, syncMissionResultApprovals(mission, result), local.approvals);
  return syncMissionResultDiscussions(mission, holdBackEdits(local, approved));
};
