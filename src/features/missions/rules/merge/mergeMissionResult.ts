import { isEqual, maxBy, pick } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { filterFormResponsesForSync } from '@/features/documentation/rules/sync';
import { Serviceability } from '@/features/maintenance/types';
import { MissionMainStep } from '@/features/missionWorkflow/types';
import {
  type ApprovalCondition,
  CalibratedMissionPrimaryDevice,
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '../../types';
import { toApprovalConditions, toOwnRecords, updateMissionResultDraftRecords } from '../conversion';
import { isKnownHereAlone } from '../flights/currentFlight';
import { hasTakenOff, isInTheAir } from '../flights/flightStatus';
import { isSameRpa } from '../flights/serviceabilitySignoff';
import { findTwin } from '../flights/sortieTwins';
import { earlierOf, isLater, isOlder, sameInstant } from '../instants';
import { calibrateMissionPrimaryDevice, isHeldElsewhere, TAKEOVER_STEP } from '../primaryDevice';
import {
  compareMissionStatus,
  hasMissionEnded,
  isClosedToPosts,
  isPastDraft,
  isPastFlying,
  isPastReadyToFly,
} from '../status';
import { isAtWork, withBackupMark } from './backupMark';
import { toKnownPlan } from './changes';
import { isOver, withLostFlights } from './lostFlights';
import { mergeSorties } from './mergeSorties';
import { syncMissionResultDiscussions } from './messages';
import { asSent, isOwnEnd } from './ownEnd';
import { holdBackEdits, isCutOffDraft, withoutEdits } from './submission';

const isSameWorkflow = (mission: DisplayableMission, local: MissionResult) =>
  mission.missionWorkflowVersion?.workflowId === local.missionWorkflowVersion?.workflowId;

/** The server's entries and those that only the device has. */
const withOwn = <E>(
  server: E[] | undefined,
  own: E[] | undefined,
  isSame: (a: E, b: E) => boolean,
): E[] | undefined => {
  const missing = (own ?? []).filter((entry) => !server?.some((other) => isSame(entry, other)));
  return missing.length ? [...(server ?? []), ...missing] : server;
};

/** Defects declared here that are still to be sent. Who has not seen them may have called the RPA serviceable. */
const listUnsentDefects = (
  mission: DisplayableMission,
  { serviceabilitySignoff = [], status, dirty }: MissionResult,
) =>
  hasMissionEnded(status) && !dirty
    ? []
    : serviceabilitySignoff.filter(
        (own) =>
          own.serviceability === Serviceability.UNSERVICEABLE &&
          !own.signoffTime &&
          !mission.serviceabilitySignoffs.some(
            (other) => isSameRpa(own, other) && other.serviceability === own.serviceability,
          ),
      );

/** The server's records with what the crew recorded and the server does not have yet. */
const mergeOwnRecords = (mission: DisplayableMission, local: MissionResult): Partial<MissionResult> => {
  const server = toOwnRecords(mission);
  // A sign-off is sent with the mission's end; until then it waits in a clean copy too.
  const defects = listUnsentDefects(mission, local);
  const serviceabilitySignoff = withOwn(
    server.serviceabilitySignoff.filter((signoff) => !defects.some((own) => isSameRpa(own, signoff))),
    local.serviceabilitySignoff,
    isSameRpa,
  );
  if (!local.dirty || !isPastReadyToFly(local.status)) return { ...server, serviceabilitySignoff };
  const sameId = (a: { id: string }, b: { id: string }) => a.id === b.id;
  return {
    unlistedPersonnel: withOwn(server.unlistedPersonnel, local.unlistedPersonnel, sameId),
    unlistedRpas: withOwn(server.unlistedRpas, local.unlistedRpas, sameId),
    unlistedBatterySets: withOwn(server.unlistedBatterySets, local.unlistedBatterySets, sameId),
    unlistedEquipment: withOwn(server.unlistedEquipment, local.unlistedEquipment, sameId),
    serviceabilitySignoff,
  };
};

/** Also when another device has taken over a flight of this one, to land it. */
const isToBeLanded = (local: MissionResult) =>
  isAtWork(local) || local.sorties.slice(-1).some((flight) => flight.takeOff && isInTheAir(flight));

/** The crew has started the draft without a connection, and the server has still to make it ready. */
const isStartUnsent = (mission: DisplayableMission, { status, dirty, draftDetails }: MissionResult) =>
  Boolean(dirty && draftDetails?.dirty && isPastDraft(status) && mission.status === MissionStatus.DRAFT);

const progress = (mission: DisplayableMission, local: MissionResult, lead: number): Partial<MissionResult> => {
  const { status, outcome, actualEndTime } = mission;
  const haveBothEnded = status === MissionStatus.COMPLETED && hasMissionEnded(local.status);
  const isOwn = isPastReadyToFly(local.status) ? isToBeLanded(local) : isStartUnsent(mission, local);
  return isOwn && lead <= 0 && !haveBothEnded ? {} : { status, outcome, actualEndTime };
};

/**
 * Once the flying has ended, nobody flies what was still being prepared. An end that is to be sent comes after the last
 * landing, whichever device made either.
 */
const withSettledEnd = <R extends MissionResult>(result: R): R => {
  if (!isPastFlying(result.status)) return result;
  const sorties = result.sorties.filter(hasTakenOff);
  const { endTime } = maxBy(sorties, (sortie) => Date.parse(sortie.endTime ?? '') || 0) ?? {};
  const isEarly = result.dirty && result.actualEndTime && isLater(endTime, result.actualEndTime);
  return { ...result, sorties, ...(isEarly && { actualEndTime: endTime }) };
};

/** The working copy with the fields of the server's that are not the crew's. */
const mergeGenericResult = <R extends MissionResult>(mission: DisplayableMission, local: R, lead: number): R => {
  const unsent = local.dirty ? filterFormResponsesForSync(local.formResponses) : {};
  // The server's answers to a draft come with its documentation, which may fail.
  const areDrafts = mission.status === MissionStatus.DRAFT && local.status === MissionStatus.DRAFT;
  return {
    // A plan follows the office also when its mission is ready: clones and backups are made of it.
    ...(local.draftDetails || local.status === MissionStatus.DRAFT
      ? updateMissionResultDraftRecords(mission, local)
      : local),
    id: mission.id,
    ...progress(mission, local, lead),
    formResponses:
      areDrafts || isStartUnsent(mission, local) || isSameWorkflow(mission, local) ? local.formResponses : unsent,
    ...mergeOwnRecords(mission, local),
    modificationTime: mission.modificationTime,
    missionWorkflowVersion: mission.missionWorkflowVersion,
    approvals: mission.approvals,
    latestApproval: mission.latestApproval,
  };
};

/** The server's conditions, but for those that are the device's to tell. */
const mergeApprovalConditions = (mission: DisplayableMission, local: MissionResult, isServerAhead: boolean) =>
  toApprovalConditions(mission).map((condition) => {
    const own = local.approvalConditions?.find(({ id }) => id === condition.id);
    const isOwn = !condition.approvalConditionsAccepted || (!isServerAhead && own?.approvalConditionsAccepted);
    return own && isOwn ? own : condition;
  });

const hasOtherDevices = ({ devices }: DisplayableMission, own: string) =>
  Boolean(devices?.some(({ deviceIdentifier }) => deviceIdentifier !== own));

/** Nobody else lands a flight of a mission that has ended. */
const claimAgain = ({ devices, status }: DisplayableMission, own: string): LocalPrimaryDeviceInfo | undefined => {
  const entry = devices?.find(({ deviceIdentifier }) => deviceIdentifier === own);
  return entry && hasMissionEnded(status) ? { ...entry, endTime: null, status: 'REQUIRE_UPDATE' } : undefined;
};

/** Others have flown since the crew here ended the mission or its flying: that end does not count. */
const isFlownOn = ({ status }: DisplayableMission, local: MissionResult, sorties: Sortie[]) =>
  [MissionStatus.FLYING, MissionStatus.DONE_FLYING].includes(status) &&
  compareMissionStatus(status, local.status) < 0 &&
  sorties.some((flight) => isInTheAir(flight) || isLater(flight.startTime, local.actualEndTime));

/** Where the crew is after the merge; undefined if its step is over. */
const findStep = (
  { status }: DisplayableMission,
  { missionStep }: MissionResult,
  sorties: Sortie[],
  isAsked: boolean,
): MissionResult['missionStep'] => {
  const current = sorties.slice(-1);
  const step = isAsked && !current.some(isKnownHereAlone) ? TAKEOVER_STEP : missionStep;
  // Nobody takes over a mission that has ended.
  if (step?.missionSubStep === TAKEOVER_STEP.missionSubStep) return hasMissionEnded(status) ? undefined : step;
  if (step?.missionMainStep === MissionMainStep.IN_FLIGHT) return step;
  // The flight that was being prepared here may have been flown elsewhere, and one that is in the air there is to be landed.
  const isPreparing = step?.missionMainStep === MissionMainStep.PRE_FLIGHT;
  return current.some(isPreparing ? hasTakenOff : isInTheAir) ? undefined : step;
};

/** Merges a server copy into the working copy. Approvals and messages have their own merges. */
export const mergeMissionResult = <R extends MissionResult>(
  mission: DisplayableMission,
  held: R,
  deviceIdentifier: string,
): R => {
  if (isOlder(mission, held)) return held;
  const local = withBackupMark(mission, held, deviceIdentifier);
  const isClosed = isClosedToPosts(mission.status);
  const isShared = !isClosed && hasOtherDevices(mission, deviceIdentifier);
  const mergeFlights = (step: MissionResult['missionStep']) =>
    mergeSorties(mission.sorties, local.sorties, {
      skipped: local.skippedSorties,
      isShared: isShared && !isOver(local),
      step,
    });
  if (local.forBackup) return { ...local, sorties: mergeFlights(local.missionStep) };

  // Nothing of a draft is worth a backup: whoever has ended its planning wins.
  if (isCutOffDraft(mission, local)) return mergeMissionResult(mission, withoutEdits(local), deviceIdentifier);
  if (isClosed && local.dirty && isOwnEnd(mission, local))
    return mergeMissionResult(mission, asSent(local), deviceIdentifier);

  const { calibration, info } = calibrateMissionPrimaryDevice(mission, local, deviceIdentifier);
  const isAsked = calibration === CalibratedMissionPrimaryDevice.TAKE_OVER_MANUALLY;
  const step = isAsked ? TAKEOVER_STEP : local.missionStep;
  const flights = mergeFlights(step);
  const sorties = isClosed ? flights : withLostFlights(flights, { mission, local, isShared, step });
  const missionStep = findStep(mission, local, sorties, isAsked);
  // Whoever has ended the mission meanwhile, or its flying, the flight that this device has in the air is landed first.
  const isUnlanded = isPastFlying(mission.status) && isToBeLanded(local) && sorties.slice(-1).some(isInTheAir);
  const lead = isUnlanded
    ? 0
    : isHeldElsewhere(mission, deviceIdentifier) && isFlownOn(mission, local, sorties)
      ? 1
      : compareMissionStatus(mission.status, local.status, local.backToFly);
  const isDraftAgain =
    mission.status === MissionStatus.DRAFT && !isPastReadyToFly(local.status) && !isStartUnsent(mission, local);
  const isServerAhead = lead > 0 || isDraftAgain;
  const isUnchanged =
    sameInstant(mission.modificationTime, local.modificationTime) || (lead < 0 && !local.modificationTime);
  if (isUnchanged && !isServerAhead) {
    const standing = { ...local, localPrimaryDeviceInfo: info, missionStep };
    if (local.dirty) return withSettledEnd({ ...standing, sorties });
    // Who takes the role does not change the mission's time, and an unsent claim may have to yield.
    return local.localPrimaryDeviceInfo?.status === 'REQUIRE_UPDATE' ? standing : local;
  }

  const result = mergeGenericResult(mission, local, lead);
  const isCompletedElsewhere = result.status === MissionStatus.COMPLETED && !hasMissionEnded(local.status);
  const isDefectLeft = isCompletedElsewhere && listUnsentDefects(mission, local).length > 0;
  const dirty = local.dirty || isUnlanded || isDefectLeft || sorties.some((sortie) => sortie.dirty);
  return withSettledEnd({
    ...result,
    localPrimaryDeviceInfo: info ?? (isUnlanded ? claimAgain(mission, deviceIdentifier) : undefined),
    sorties,
    dirty,
    actualStartTime: dirty ? earlierOf(local.actualStartTime, mission.actualStartTime) : mission.actualStartTime,
    approvalConditions: mergeApprovalConditions(mission, local, isServerAhead),
    missionStep: isServerAhead ? undefined : missionStep,
  });
};

export const syncMissionResultApprovals = <R extends MissionResult>(mission: DisplayableMission, result: R): R => {
  const { approvals, latestApproval } = mission;
  return isOlder(mission, result) ||
    (isEqual(approvals, result.approvals) && isEqual(latestApproval, result.latestApproval))
    ? result
    : { ...result, approvals, latestApproval };
};

/** An acceptance counts for what was read `before`, not for what the office has written into the approval since. */
const withoutOutdatedAcceptances = <R extends MissionResult>(
  mission: DisplayableMission,
  result: R,
  before: MissionResult['approvals'],
): R => {
  const termsIn = (approvals: MissionResult['approvals'], id: number) => {
    const approval = approvals?.find((entry) => entry.id === id);
    return approval && pick(approval, ['conditions', 'maximumHeight']);
  };
  const isOutdated = ({ id }: ApprovalCondition) => {
    const [read, present] = [termsIn(before, id), termsIn(result.approvals, id)];
    return Boolean(read && present && !isEqual(read, present));
  };
  if (!result.approvalConditions?.some(isOutdated)) return result;
  const present = toApprovalConditions(mission);
  return {
    ...result,
    approvalConditions: result.approvalConditions.map((entry) =>
      isOutdated(entry) ? (present.find(({ id }) => id === entry.id) ?? entry) : entry,
    ),
  };
};

/** The server knows nothing of a flight here, nor did this device of one there. */
const haveBothFlown = (mission: DisplayableMission, local: MissionResult, merged: MissionResult, own: string) =>
  hasOtherDevices(mission, own) &&
  merged.sorties.some(({ takeOff, startTime }) => takeOff === 'unsent' && startTime) &&
  merged.sorties.some((sortie) => hasTakenOff(sortie) && !findTwin(local.sorties, sortie));

/** The plan by which the crew works: not one that it has yet to decide about, nor that of a mission taken back into planning. */
const withKnownPlan = <R extends MissionResult>(mission: DisplayableMission, local: MissionResult, result: R): R => {
  const isPlannedAgain = mission.status === MissionStatus.DRAFT && isPastDraft(result.status);
  if (result.forBackup || isPlannedAgain || isOlder(mission, local)) return result;
  const knownPlan = toKnownPlan(mission);
  return isSame(knownPlan, result.knownPlan) ? result : { ...result, knownPlan };
};

/** All that a server copy changes in the working copy. */
export const mergeServerMission = <R extends MissionResult>(
  mission: DisplayableMission,
  local: R,
  deviceIdentifier: string,
): R => {
  const result = withKnownPlan(mission, local, mergeMissionResult(mission, local, deviceIdentifier));
  const merged = haveBothFlown(mission, local, result, deviceIdentifier)
    ? { ...result, isFlownElsewhere: true }
    : result;
  const approved = withoutOutdatedAcceptances(mission, syncMissionResultApprovals(mission, merged), local.approvals);
  return syncMissionResultDiscussions(mission, holdBackEdits(local, approved));
};
