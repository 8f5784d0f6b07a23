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
import { toPostHistory } from './flightGuesses';
import { findEnd } from './instantEnds';
import { mergeApprovalConditions, syncMissionResultApprovals, withoutOutdatedAcceptances } from './mergeApprovals';
import { mergeSorties } from './mergeSorties';
import { syncMissionResultDiscussions } from './messages';
import { asSent, isOwnEnd } from './ownEnd';
import { asReplaceable, holdBackEdits, isCutOffDraft } from './submission';
import { isAtWork } from './unsent';

/** Whether there is unsent work or a flight in the air, even one that another device has taken over. */
const isUnfinished = (local: MissionResult) =>
  isAtWork(local) || local.sorties.slice(-1).some((flight) => flight.takeOff && isInTheAir(flight));

/** Whether the server does not know yet that the crew has edited the draft, or started it without a connection. */
const isPlanUnsent = ({ status }: DisplayableMission, { dirty, editedFields }: MissionResult) =>
  dirty && editedFields && status === MissionStatus.DRAFT;

/** Claims an ended mission again: no other device would land the flight that is still in the air here. */
const claimAgain = (
  { devices, status }: DisplayableMission,
  deviceIdentifier: string,
): LocalPrimaryDeviceInfo | undefined => {
  const entry = devices?.find((device) => device.deviceIdentifier === deviceIdentifier);
  return entry && hasMissionEnded(status) ? { ...entry, endTime: null, status: 'REQUIRE_UPDATE' } : undefined;
};

/** Whether the crew has ended the mission or its flying without the server knowing yet. */
const isEndUnsent = ({ status }: DisplayableMission, local: MissionResult) =>
  local.dirty && isPastFlying(local.status) && compareMissionStatus(status, local.status) < 0;

/** Whether the merge has added the flight, or brought a further stage of it. */
const isNews = (flight: Sortie, { sorties }: MissionResult) => {
  const known = findTwin(sorties, flight);
  return !known || isBehind(known, flight);
};

/** Whether another crew has gone on with the mission that was ended here. The end given here then does not count. */
const hasOtherCrewGoneOn = (
  mission: DisplayableMission,
  local: MissionResult,
  sorties: Sortie[],
  { isElsewhere, mustTakeOver }: { isElsewhere: boolean; mustTakeOver: boolean },
): boolean => {
  if (!isEndUnsent(mission, local)) return false;
  const news = sorties.filter((flight) => isNews(flight, local));
  const hasFlown = news.some(({ startTime }) => startTime);
  // What the other crew was preparing no longer counts once this crew has taken the mission over.
  const isPreparing = mustTakeOver && !news.every(hasTakenOff);
  const isAbortOutdated = isMissionCancelled(local.status) && isLater(mission.modificationTime, local.modificationTime);
  return sorties.some(isInTheAir) || (isElsewhere && (hasFlown || isPreparing || isAbortOutdated));
};

/** The crew's step after the merge. Undefined if the present step is over. */
const findStep = (
  { status }: DisplayableMission,
  { missionStep, isReportBegun, sorties: before }: MissionResult,
  sorties: Sortie[],
  mustTakeOver: boolean,
): MissionResult['missionStep'] => {
  const current = sorties.slice(-1);
  const step = mustTakeOver && !current.some(isKnownHereAlone) ? TAKEOVER_STEP : missionStep;
  if (step?.missionSubStep === TAKEOVER_STEP.missionSubStep) {
    if (!hasMissionEnded(status)) return step;
    // A mission that has ended can't be taken over any more.
    return isReportDue({ sorties, isReportBegun }) ? FLIGHT_FORMS : undefined;
  }
  // If the last flight has not taken off, the one that was in the air has been landed elsewhere. The crew goes back to
  // the flight that it is preparing.
  if (step?.missionMainStep === MissionMainStep.IN_FLIGHT) return current.some(hasTakenOff) ? step : undefined;
  // If others have removed the flight whose forms are open, the next flight must not get these forms.
  if (isReporting(step) && !findTwin(sorties, before.at(-1) ?? {})) return undefined;
  // The step is over if others have flown the flight that is prepared here, or left one in the air to be landed.
  const isPreparing = step?.missionMainStep === MissionMainStep.PRE_FLIGHT;
  return current.some(isPreparing ? hasTakenOff : isInTheAir) ? undefined : step;
};

/** Flights that another crew is flying or preparing. It goes on with them there, so a backup leaves them out. */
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
  const theirs = isForBackup ? listFlightsAtWorkElsewhere(mission, local, deviceIdentifier) : [];
  const served = difference(mission.sorties, theirs);
  const held = local.sorties.filter((sortie) => !findTwin(theirs, sortie));
  return mergeSorties(served, held, {
    skipped: local.skippedSorties,
    step,
    isOpen: !isClosedToPosts(mission.status) && !isForBackup,
    isForBackup,
    ...toPostHistory(mission, local, deviceIdentifier),
  });
};

/** Finds out who flies the mission, what its flights are after the merge, and which copy is further on. */
const compare = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string) => {
  const { calibration, info } = calibrateMissionPrimaryDevice(mission, local, deviceIdentifier);
  const mustTakeOver = calibration === CalibratedMissionPrimaryDevice.TAKE_OVER_MANUALLY;
  const sorties = mergeFlights(mission, local, deviceIdentifier, mustTakeOver ? TAKEOVER_STEP : local.missionStep);
  // A flight that this device has in the air is landed first, even if others have ended the mission or its flying.
  const isUnlanded = isPastFlying(mission.status) && isUnfinished(local) && sorties.slice(-1).some(isInTheAir);
  const isElsewhere = isHeldElsewhere(mission, deviceIdentifier);
  const isFlownOn = hasOtherCrewGoneOn(mission, local, sorties, { isElsewhere, mustTakeOver });
  const lead = compareMissionStatus(mission.status, local.status, local.backToFly);
  // Two crews have ended the mission in different ways, each of which has its own summary.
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
    missionStep: findStep(mission, local, sorties, mustTakeOver),
  };
};
type Comparison = ReturnType<typeof compare>;

/**
 * Lets the mission last from its first start to its last landing, on whichever device. Once its flying has ended,
 * flights that were only being prepared are removed.
 */
const settle = <R extends MissionResult>(merged: R, actualStartTime: MissionResult['actualStartTime']): R => {
  const sorties = isPastFlying(merged.status) ? merged.sorties.filter(hasTakenOff) : merged.sorties;
  if (!merged.dirty && !sorties.some(({ dirty }) => dirty)) return { ...merged, sorties };
  const laterEnd = (end: MissionResult['actualEndTime'], { endTime }: Sortie) =>
    end && isLater(endTime, end) ? endTime : end;
  return {
    ...merged,
    sorties,
    dirty: true,
    actualStartTime: earlierOf(actualStartTime, merged.actualStartTime),
    actualEndTime: sorties.reduce(laterEnd, merged.actualEndTime),
  };
};

const isSameWorkflow = (mission: DisplayableMission, local: MissionResult) =>
  mission.missionWorkflowVersion?.workflowId === local.missionWorkflowVersion?.workflowId;

const mergeAnswers = (mission: DisplayableMission, local: MissionResult) => {
  // A draft keeps its answers: the server's come with the documentation, which may fail to load.
  const areDrafts = mission.status === MissionStatus.DRAFT && local.status === MissionStatus.DRAFT;
  if (areDrafts || isPlanUnsent(mission, local) || isSameWorkflow(mission, local)) return local.formResponses;
  return local.dirty ? filterFormResponsesForSync(local.formResponses) : {};
};

/**
 * Whether another device has completed the mission while a defect is still to be sent. Only a completion carries
 * defects, so this device then completes the mission again.
 */
const isDefectLeft = (mission: DisplayableMission, local: MissionResult) =>
  mission.status === MissionStatus.COMPLETED && listUnsentDefects(mission, local).length > 0;

const progressOf = ({ status, outcome, actualEndTime }: MissionResult | DisplayableMission) => ({
  status,
  outcome,
  actualEndTime,
});

/**
 * Whether the crew still has to fill the forms of its own flight. It does so even after others have ended the mission,
 * unless they have already filled them.
 */
const hasFormsLeft = ({ status }: DisplayableMission, result: MissionResult) =>
  !isClosedToPosts(status) && isReporting(result.missionStep) && isReportOpen(result);

/** Puts the server's fields into the working copy, and keeps what only this device knows. */
const takeServers = <R extends MissionResult>(mission: DisplayableMission, local: R, comparison: Comparison): R => {
  const { sorties, isUnlanded, isFlownOn, isServerAhead, localPrimaryDeviceInfo, missionStep } = comparison;
  return {
    // The plan follows the office even when the mission is ready to fly, because clones and backups are made from it.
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

/**
 * The status, outcome and end that the crew has given. They give way if the server's copy is further on, or if both
 * copies have ended and the server says COMPLETED.
 */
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

/**
 * Whether the server's start counts: it has had the one from here, and no other device can have sent another. So the
 * office has corrected it.
 */
const isStartCorrected = (mission: DisplayableMission, local: MissionResult, deviceIdentifier: string): boolean =>
  sameInstant(local.knownPlan?.actualStartTime, local.actualStartTime) && !hasOtherDevices(mission, deviceIdentifier);

/**
 * Updates a copy whose mission has not changed on the server. A device that takes the primary role does not change
 * `modificationTime`, and an unsent claim may have to give way to it.
 */
const bringUpToDate = <R extends MissionResult>(local: R, comparison: Comparison): R => {
  const { sorties, localPrimaryDeviceInfo, missionStep } = comparison;
  const updated = { ...local, localPrimaryDeviceInfo, missionStep };
  if (local.dirty) return settle({ ...updated, sorties }, local.actualStartTime);
  const mustTakeOver = missionStep?.missionSubStep === TAKEOVER_STEP.missionSubStep;
  return mustTakeOver || local.localPrimaryDeviceInfo?.status === 'REQUIRE_UPDATE' ? updated : local;
};

/**
 * Merges a server copy into the working copy: one branch for each row of the table in docs/sync.md, from the second
 * on. Approvals and messages have their own merges.
 */
export const mergeMissionResult = <R extends MissionResult>(
  mission: DisplayableMission,
  held: R,
  deviceIdentifier: string,
): R => {
  const local = withBackupMark(mission, held, deviceIdentifier);
  if (local.forBackup) return { ...local, sorties: mergeFlights(mission, local, deviceIdentifier, local.missionStep) };

  // Drafts need no backup. If others have ended the planning, their version counts.
  if (isCutOffDraft(mission, local)) return mergeMissionResult(mission, asReplaceable(local), deviceIdentifier);
  // If the closed mission lacked any work, the copy would be marked for backup. So everything has arrived.
  if (isClosedToPosts(mission.status) && local.dirty)
    return mergeMissionResult(mission, asSent(local), deviceIdentifier);

  const comparison = compare(mission, local, deviceIdentifier);
  if (comparison.isUnchanged && !comparison.isServerAhead) return bringUpToDate(local, comparison);
  const merged = takeServers(mission, local, comparison);
  const start = isStartCorrected(mission, local, deviceIdentifier) ? mission.actualStartTime : local.actualStartTime;
  if (isUnfinished(local))
    return settle(
      {
        ...merged,
        ...(local.dirty && joinUnlisted(mission, local)),
        ...keepProgress(mission, local, comparison, deviceIdentifier),
      },
      start,
    );
  return settle(merged, start);
};

/**
 * Notes the plan that the crew knows. The old one stays while the crew has to decide about a backup, and after the
 * office has taken the mission back into planning.
 */
const withKnownPlan = <R extends MissionResult>(mission: DisplayableMission, result: R): R => {
  const isPlannedAgain = mission.status === MissionStatus.DRAFT && isPastDraft(result.status);
  if (result.forBackup || isPlannedAgain) return result;
  const knownPlan = toKnownPlan(mission);
  return isSame(knownPlan, result.knownPlan) ? result : { ...result, knownPlan };
};

/** Makes all changes to the working copy that follow from a server copy. */
export const mergeServerMission = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  // A late answer to an old request: only its messages are taken.
  if (isOlder(mission, local)) return syncMissionResultDiscussions(mission, local);
  const result = withKnownPlan(mission, mergeMissionResult(mission, local, deviceIdentifier));
  const approved = withoutOutdatedAcceptances(mission, syncMissionResultApprovals(mission, result), local.approvals);
  return syncMissionResultDiscussions(mission, holdBackEdits(local, approved));
};
