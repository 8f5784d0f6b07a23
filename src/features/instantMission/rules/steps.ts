import { isEndSent, isLandedBefore } from '@/features/missions/rules/ends';
import { sameInstant } from '@/features/missions/rules/instants';
import { isPastFlying } from '@/features/missions/rules/status';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import type { InstantMissionResult } from '../types';

type Steps = Pick<InstantMissionResult, 'step' | 'nextStep'>;

export const PRE_MISSION: Steps = { step: 'pre_mission', nextStep: 'flying' };
export const FLYING: Steps = { step: 'flying', nextStep: 'post_mission' };
export const POST_MISSION: Steps = { step: 'post_mission', nextStep: 'complete' };
export const COMPLETE: Steps = { step: 'complete', nextStep: 'initial' };

const STEPS: { [status in MissionStatus]?: Steps } = {
  [MissionStatus.ON_SITE]: PRE_MISSION,
  [MissionStatus.FLYING]: FLYING,
  [MissionStatus.DONE_FLYING]: POST_MISSION,
};

/** The steps that belong to a status; undefined if the mission is not under way. */
export const stepsOf = (status: MissionStatus): Steps | undefined => STEPS[status];

/** The status that counts on this device. A completed mission that the crew has reopened is back at its landing. */
export const statusHere = ({ status, isReopened }: Pick<MissionResult, 'status' | 'isReopened'>): MissionStatus =>
  isReopened && status === MissionStatus.COMPLETED ? MissionStatus.DONE_FLYING : status;

/** Whether the mission has taken off and not ended yet. */
export const hasMissionTakenOff = (mission?: { status: MissionStatus }): boolean =>
  mission?.status === MissionStatus.FLYING || mission?.status === MissionStatus.DONE_FLYING;

type Flight = Pick<DisplayableMission, 'status'> & Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>;

/**
 * Whether a step that was pressed here is still the next one, as other devices may have flown the mission. A take-off
 * by them is not replaced; of two landings the earlier counts.
 */
export const isFlightStepDue = (name: 'fly' | 'finishFlying', mission: Flight, pressed: Partial<Flight>): boolean =>
  name === 'fly'
    ? !hasMissionTakenOff(mission) || sameInstant(mission.actualStartTime, pressed.actualStartTime)
    : !isPastFlying(mission.status) || !isLandedBefore(mission, pressed.actualEndTime);

export const secondsBetween = (start: string | null | undefined, end: string): number =>
  Math.max(Math.round((Date.parse(end) - Date.parse(start ?? '')) / 1000), 0) || 0;

export const toLandingTimes = (start: string | null | undefined, end: string) => ({
  actualEndTime: end,
  flightEndTime: end,
  duration: secondsBetween(start, end),
});

/** The working copy with a corrected duration. The end moves with it, even into the future. */
export const withDuration = (
  result: MissionResult,
  startTime: string | null | undefined,
  duration: number,
): MissionResult => {
  const end = new Date((Date.parse(startTime ?? '') || Date.now()) + duration * 1000).toISOString();
  return { ...result, flightEndTime: end, duration, actualEndTime: end, correctedEnd: end, dirty: true };
};

/** The end of the flight: the one entered here until it has been sent, then the mission's, which others may correct. */
export const getEndOfFlight = (result: MissionResult, running?: InstantMissionResult): string | undefined => {
  const isSent = !result.dirty || isEndSent(result);
  const enteredHere = running?.flightEndTime;
  const end = isSent ? result.actualEndTime || enteredHere : enteredHere || result.actualEndTime;
  return end || result.flightEndTime || undefined;
};

/** Turns a working copy into the running mission, at the step of its status; undefined if it is not under way. */
export const toRunningMission = (
  result: MissionResult,
  running?: InstantMissionResult,
): InstantMissionResult | undefined => {
  const steps = stepsOf(result.status);
  const own = running?.id === result.id ? running : undefined;
  return (
    steps && {
      ...result,
      ...steps,
      flightEndTime: getEndOfFlight(result, own) ?? '',
      duration: own?.duration || result.duration || 0,
      landingTime: own?.landingTime,
      previousCopy: null,
    }
  );
};

/** The working copy without its last step. Everything else that has changed since `before` stays. */
export const withoutStep = (result: MissionResult, before: MissionResult, wasDirty: boolean): MissionResult => ({
  ...result,
  status: before.status,
  sorties: before.sorties,
  missionStep: before.missionStep,
  actualStartTime: before.actualStartTime,
  actualEndTime: before.actualEndTime,
  flightEndTime: before.flightEndTime,
  duration: before.duration,
  backToFly: before.backToFly,
  // A claim that was dropped because another device flies the mission must not come back.
  localPrimaryDeviceInfo: result.localPrimaryDeviceInfo && before.localPrimaryDeviceInfo,
  previousCopy: null,
  dirty: wasDirty || Object.values(result.formResponses).some((answers) => answers?.some(({ needsSync }) => needsSync)),
});
