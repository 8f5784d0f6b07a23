import type { UnknownAction } from '@reduxjs/toolkit';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { updateGlobalRenderKey } from '@/features/device/actions';
import { clearMissionResponses } from '@/features/documentation/actions';
import * as flights from '@/features/missionDetails/actions/flights';
import {
  activateMission,
  activatePreDepartureMission,
  calibrateMissionResultsStatus,
  preparedPreDepartureMission,
  startMission,
  stopDummyFlightLogging,
  updateNextStep,
} from '@/features/missions/actions/run';
import {
  onSiteAttachmentUploadCheck,
  registerMissionPrimaryDevice,
  takeUpMission,
} from '@/features/missions/actions/sync';
import { isReportDue } from '@/features/missions/rules/flights/currentFlight';
import { hasSentEnd } from '@/features/missions/rules/merge/unsent';
import { missionStepDocumentationCheck } from '@/features/missions/rules/missionCards';
import {
  getMissionStatusByMissionStep,
  initCurrentMissionStep,
  stepOfStatus,
  validateMissionStatus,
} from '@/features/missions/rules/missionStep';
import { isClosedToPosts, isMissionCompleted, isPastFlying, isPastReadyToFly } from '@/features/missions/rules/status';
import { MissionOutcome, MissionStatus } from '@/features/missions/types';
import { getPilotList } from '@/features/sortie/rules/choices';
import { SortieStatus } from '@/features/sortie/types';
import { MissionSubStep } from '../types';
import { isRpaChanged } from './flightConfiguration';
import { isPendingBeforeFlying } from './gates';
import { flightOf, hasFlag, type MissionRun } from './missionRun';
import { hasItems } from './pages';
import { STEP_PROPERTIES_MAP } from './stepSequence';

type Handler = 'onPreparedPreDepartureMission' | 'onStartMission' | 'onStartSortie' | 'onEndSortie' | 'onEndMission';

/** A call of one of the mission screen's handlers. */
export type HostCall = { type: 'host'; handler: Handler };
/** The actions to dispatch and the handlers to call, in order. */
export type Move = (UnknownAction | HostCall)[];

export const isHostCall = (effect: Move[number]): effect is HostCall => effect.type === 'host';
const call = (handler: Handler): HostCall => ({ type: 'host', handler });

export const goTo = ({ result }: MissionRun, subStep: keyof typeof STEP_PROPERTIES_MAP) =>
  updateNextStep(result.id, STEP_PROPERTIES_MAP[subStep].id, subStep);

const hasPreDeparture = (run: MissionRun) => missionStepDocumentationCheck(run.documentation.preDepartureDocumentation);
const isPending = (run: MissionRun) => isPendingBeforeFlying(run.gates, run.documentation.preMissionDocumentation);

/** Finds the step at which the mission opens, and corrects a status that does not fit it. */
export const calibrateMissionStatusAndStep = (run: MissionRun): UnknownAction[] => {
  const { id, status, sorties, missionStep: stored, localPrimaryDeviceInfo } = run.result;
  const step = initCurrentMissionStep(
    stored?.missionMainStep,
    stored?.missionSubStep,
    run.result,
    sorties.at(-1),
    localPrimaryDeviceInfo,
    run.deviceUniqueId,
    hasPreDeparture(run),
    isPending(run),
  );
  const corrected = validateMissionStatus(step, status);
  return [
    ...(corrected ? [calibrateMissionResultsStatus(id, corrected)] : []),
    updateNextStep(id, step.missionMainStep, step.missionSubStep),
  ];
};

const launchWorkflow = (run: MissionRun, claims = true): UnknownAction[] =>
  isPending(run)
    ? [goTo(run, MissionSubStep.PRE_MISSION), activateMission(run.result.id, claims)]
    : [goTo(run, MissionSubStep.START_MISSION), startMission(run.result.id, claims)];

/**
 * Starts the mission at its first step. That is decided here, because the office may have added or removed
 * pre-departure forms since the button was drawn.
 */
const begin = (subStep: MissionSubStep, run: MissionRun, claims: boolean): UnknownAction[] => {
  if (!isPastReadyToFly(run.result.status) && hasPreDeparture(run))
    return [goTo(run, MissionSubStep.PRE_DEPARTURE), activatePreDepartureMission(run.result.id, claims)];
  return subStep === MissionSubStep.ACTIVATE_PRE_DEPARTURE
    ? [goTo(run, MissionSubStep.LAUNCH_ON_SITE_WORKFLOW), preparedPreDepartureMission(run.result.id, claims)]
    : launchWorkflow(run, claims);
};

/**
 * Goes to the step that fits the mission's status. If others have ended the mission, that is its summary: starting it
 * again would delete its flights.
 */
const followStatus = ({ result }: MissionRun): UnknownAction => {
  const step = stepOfStatus(result, result.sorties.at(-1), { preDeparture: true, preMission: true });
  return updateNextStep(result.id, step.missionMainStep, step.missionSubStep);
};

const resume = (run: MissionRun): UnknownAction[] => {
  const { status } = run.result;
  if (status === MissionStatus.ON_SITE && !isPending(run)) return launchWorkflow(run);
  if (!isPastReadyToFly(status)) return [goTo(run, MissionSubStep.PRE_MISSION)];
  const isDue = !isClosedToPosts(status) && isReportDue(run.result);
  return [isDue ? goTo(run, MissionSubStep.POST_FLIGHT) : followStatus(run)];
};

/** The id of the user who is signed in here, if that person is in the crew. */
const findOwnPilot = ({ resources, userId }: MissionRun) => getPilotList(resources).find(({ id }) => id === userId)?.id;

/** Makes the user the pilot of a flight that another device has begun to set up. */
const takeSetUp = (run: MissionRun): UnknownAction[] => {
  const pilotId = findOwnPilot(run);
  const isDue = !isPastFlying(run.result.status) && flightOf(run).status === SortieStatus.NOT_STARTED;
  return isDue && pilotId ? [flights.updateSortiePilotId(run.result.id, pilotId)] : [];
};

/**
 * The actions after a slide that makes this device the primary one, once the mission has been refreshed. If another
 * device has begun the mission in the meantime, its present step is shown instead. Without `seen` the refresh has
 * failed: the role is then taken only on this device, and the next merge tells what others have done.
 */
export const takeUp = (subStep: MissionSubStep, run: MissionRun, seen = true): UnknownAction[] => {
  const { id, status } = run.result;
  if (subStep === MissionSubStep.TAKEOVER_PRIMARY_ROLE) {
    // If others have ended the mission, this device only needs the role to send work that still waits here.
    const claims = hasSentEnd(run.result) ? [] : [registerMissionPrimaryDevice(id, !seen, true)];
    return [...claims, ...resume(run), ...takeSetUp(run), updateGlobalRenderKey()];
  }
  if (getMissionStatusByMissionStep({ missionSubStep: subStep }) !== status) return calibrateMissionStatusAndStep(run);
  return [...(seen ? [] : [registerMissionPrimaryDevice(id, true)]), ...begin(subStep, run, seen)];
};

export const opensPanelFirst = (subStep: MissionSubStep, { documentation }: MissionRun) => {
  if (subStep === MissionSubStep.PRE_DEPARTURE) return hasItems(documentation.preDepartureDocumentation);
  if (subStep === MissionSubStep.PRE_MISSION) return hasItems(documentation.preMissionDocumentation);
  return subStep === MissionSubStep.PRE_FLIGHT_CONFIGURATION || subStep === MissionSubStep.PRE_FLIGHT;
};

/** The effects of completing the slide, or of pressing the done button of a complete page. */
export const moveOn = (subStep: MissionSubStep, run: MissionRun): Move => {
  const { id, status, dirty, outcome } = run.result;
  switch (subStep) {
    case MissionSubStep.ACTIVATE_PRE_DEPARTURE:
    case MissionSubStep.LAUNCH_ON_SITE_WORKFLOW:
    case MissionSubStep.ACTIVATE_MISSION:
    case MissionSubStep.TAKEOVER_PRIMARY_ROLE:
      return [takeUpMission(id, subStep)];
    case MissionSubStep.PRE_DEPARTURE:
      return [goTo(run, MissionSubStep.LAUNCH_ON_SITE_WORKFLOW), call('onPreparedPreDepartureMission')];
    case MissionSubStep.PRE_MISSION:
      return [call('onStartMission')];
    case MissionSubStep.START_MISSION:
      return [flights.newSortie(id, null, null, null, run.deviceUniqueId)];
    case MissionSubStep.PRE_FLIGHT_CONFIGURATION:
      return [
        ...(isRpaChanged(flightOf(run), run.result.confirmedRpa) ? [flights.clearSortieResponses(id)] : []),
        flights.updateSortieBasicConfiguration(id, run.documentation.preFlightDocumentation.calculatedProgress.total),
      ];
    case MissionSubStep.PRE_FLIGHT:
      return [goTo(run, MissionSubStep.START_FLIGHT)];
    case MissionSubStep.START_FLIGHT:
      return [call('onStartSortie')];
    case MissionSubStep.END_FLIGHT:
      return [call('onEndSortie'), ...(hasFlag(run, FeatureFlag.DUMMY_LOG_FILES) ? [stopDummyFlightLogging()] : [])];
    case MissionSubStep.POST_FLIGHT:
      // Others may have ended the mission, or its flying, in the meantime.
      return [isPastFlying(status) ? followStatus(run) : goTo(run, MissionSubStep.FLIGHT_RECORDS)];
    case MissionSubStep.POST_MISSION:
      return isMissionCompleted(status) ? [] : [call('onEndMission')];
    case MissionSubStep.MISSION_SUMMARY:
      return [clearMissionResponses(id), onSiteAttachmentUploadCheck(id)];
    case MissionSubStep.CANCELLED_MISSION_SUMMARY:
      // Sends a cancellation that is still unsent. With any other outcome this would complete the mission.
      return [
        ...(dirty && outcome === MissionOutcome.INCOMPLETE ? [call('onEndMission')] : []),
        onSiteAttachmentUploadCheck(id),
      ];
    default:
      return [];
  }
};

/**
 * The next flight takes over the pilot and the RPA of the last one, also unlisted ones, but no battery set. If the
 * last flight was made on another device, the pilot is the user who is signed in here.
 */
export const startNewFlight = (run: MissionRun): Move => {
  const { id } = run.result;
  const { pilotId = null, craftId = null, unlistedPilotId, unlistedRpaId, takeOff } = flightOf(run);
  const isFromElsewhere = run.result.sorties.length > 0 && !takeOff;
  const newPilot = isFromElsewhere ? findOwnPilot(run) : undefined;
  return [
    flights.newSortie(id, newPilot ?? pilotId, craftId, null, run.deviceUniqueId),
    ...(unlistedPilotId && !newPilot ? [flights.updateSortiePilotId(id, unlistedPilotId)] : []),
    ...(unlistedRpaId ? [flights.updateSortieCraftId(id, unlistedRpaId)] : []),
  ];
};

/** The abort button of the timeline. The status of the current flight decides what the button ends. */
export const abortOf = (status: SortieStatus | null) => {
  if (status === SortieStatus.NOT_STARTED)
    return { text: 'Skip Flight', action: 'flight_skipped', handler: 'onSkipSortie' } as const;
  if (status === SortieStatus.STARTED)
    return { text: 'Abort Flight', action: 'flight_aborted', handler: 'onAbortSortie' } as const;
  return { text: 'Abort Mission', action: 'mission_aborted', handler: 'onAbortMission' } as const;
};
