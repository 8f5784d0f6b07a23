import { statusHere, stepsOf } from '@/features/instantMission/rules/steps';
import type { InstantMissionResult } from '@/features/instantMission/types';
import type { MissionResult } from '@/features/missions/types';

/**
 * Updates the running instant mission from its working copy. The listed fields exist only in the running one and stay.
 */
export const withWorkingCopy = (
  {
    step,
    nextStep,
    previousCopy,
    flightEndTime = '',
    duration = 0,
    takenOver,
    stoppedTransition,
    landingTime,
  }: InstantMissionResult,
  result: MissionResult,
): InstantMissionResult => ({
  ...result,
  step,
  nextStep,
  previousCopy,
  flightEndTime,
  duration,
  takenOver,
  stoppedTransition,
  landingTime,
  status: statusHere(result),
  ...stepsOf(statusHere(result)),
});

/** The running instant mission as it was before its last step. */
export const beforeLastStep = (
  running: InstantMissionResult,
  stored?: MissionResult,
): InstantMissionResult | undefined => {
  const previous = running.previousCopy;
  return previous
    ? {
        ...previous,
        step: previous.step ?? stored?.previousCopy?.step ?? running.step,
        nextStep: previous.nextStep ?? stored?.previousCopy?.nextStep ?? running.nextStep,
      }
    : undefined;
};
