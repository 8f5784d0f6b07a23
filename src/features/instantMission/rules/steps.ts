import { pick } from 'es-toolkit';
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

/** None for a mission that is not under way. */
export const stepsOf = (status: MissionStatus): Steps | undefined => STEPS[status];

/** Where the crew is in the mission, whatever has become of it on the server. */
export const statusHere = ({ status, isReopened }: Pick<MissionResult, 'status' | 'isReopened'>): MissionStatus =>
  isReopened && status === MissionStatus.COMPLETED ? MissionStatus.DONE_FLYING : status;

export const hasMissionTakenOff = (mission?: { status: MissionStatus }): boolean =>
  mission?.status === MissionStatus.FLYING || mission?.status === MissionStatus.DONE_FLYING;

type Flight = Pick<DisplayableMission, 'status'> & Pick<MissionResult, 'actualStartTime' | 'actualEndTime'>;

/**
 * Whether a step that was pressed here is still the next one of a mission that other devices may have flown on. A take-off
 * stands; of two landings the earlier counts.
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

/** A duration that the crew has corrected moves the end, also into the future. */
export const withDuration = (
  result: MissionResult,
  startTime: string | null | undefined,
  duration: number,
): MissionResult => {
  const end = new Date((Date.parse(startTime ?? '') || Date.now()) + duration * 1000).toISOString();
  return { ...result, flightEndTime: end, duration, actualEndTime: end, correctedEnd: end, dirty: true };
};

/**
 * The running mission's holds a duration that the pilot has corrected. A merge may empty `actualEndTime`. Where nothing
 * of it waits to be sent, that is the server's: others may have landed first, or corrected it.
 */
export const getEndOfFlight = (result: MissionResult, running?: InstantMissionResult): string | undefined =>
  ((!result.dirty || isEndSent(result)) && result.actualEndTime) ||
  running?.flightEndTime ||
  result.actualEndTime ||
  result.flightEndTime ||
  undefined;

/** A working copy as the running mission, at the step of its status; none for a mission that is not under way. */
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

const STEP_FIELDS: (keyof MissionResult)[] = [
  'actualStartTime',
  'actualEndTime',
  'flightEndTime',
  'duration',
  'backToFly',
];

/** The working copy without its last step. What else has happened to it since `before` stays. */
export const withoutStep = (result: MissionResult, before: MissionResult, wasDirty: boolean): MissionResult => ({
  ...result,
  ...pick(before, ['status', 'sorties']),
  ...Object.fromEntries(STEP_FIELDS.map((name) => [name, before[name]])),
  missionStep: before.missionStep,
  // A claim that has been dropped since, as another device has the mission, must not be sent after all.
  localPrimaryDeviceInfo: result.localPrimaryDeviceInfo && before.localPrimaryDeviceInfo,
  previousCopy: null,
  dirty: wasDirty || Object.values(result.formResponses).some((answers) => answers?.some(({ needsSync }) => needsSync)),
});
