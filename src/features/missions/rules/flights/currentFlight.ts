import { isEntitySortie } from '@/features/missionWorkflow/rules/isEntitySortie';
import { MissionMainStep, type MissionStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { type MissionResult, MissionStatus, type Sortie } from '../../types';
import { hasLanded, isInTheAir } from './flightStatus';
import { findTwin } from './sortieTwins';

/**
 * Whether only this device knows that the flight is in the air. It is then landed here, even if another device has the
 * mission's primary role.
 */
export const isKnownHereAlone = (flight: Sortie) => isInTheAir(flight) && flight.takeOff === 'unsent';

/**
 * Whether the timer of the mission's flight runs on this device. The crew must be able to stop it at any time, so
 * nothing may cover it, not even the question about a backup.
 */
export const isTimerRunning = ({ status, sorties, localPrimaryDeviceInfo }: MissionResult): boolean => {
  const current = sorties.at(-1);
  if (status !== MissionStatus.FLYING || !current) return false;
  return isKnownHereAlone(current) || (localPrimaryDeviceInfo?.endTime === null && isInTheAir(current));
};

/**
 * Like `isTimerRunning`, for the running instant mission, which is itself a flight. With unsent work it counts even
 * without the primary role, because other devices may not know of it.
 */
export const isInstantTimerRunning = ({ status, dirty, localPrimaryDeviceInfo }: MissionResult): boolean =>
  status === MissionStatus.FLYING && (dirty || localPrimaryDeviceInfo?.endTime === null);

/** Whether the crew is filling the forms of the flight that has landed last. */
export const isReporting = (step: MissionStep | null | undefined): boolean =>
  step?.missionMainStep === MissionMainStep.POST_FLIGHT && step.missionSubStep !== MissionSubStep.FLIGHT_RECORDS;

type Reported = Pick<MissionResult, 'sorties' | 'isReportBegun'>;

/** Whether the forms of the landed flight are not begun yet, or begun here and not left yet. */
export const isReportOpen = ({ sorties, isReportBegun }: Reported): boolean =>
  isReportBegun || !sorties.at(-1)?.formResponses[WorkflowStep.WFS_POST_FLIGHT]?.length;

/**
 * Whether the flight that was flown here still lacks its forms, for example because another device took the mission
 * over after the landing. A flight that was added afterwards has no forms.
 */
export const isReportDue = (result: Reported): boolean => {
  const last = result.sorties.at(-1);
  return Boolean(last?.takeOff && last.startTime) && last?.status === SortieStatus.COMPLETED && isReportOpen(result);
};

/**
 * Whether the crew here is still busy with the flight. A landed one counts until its forms are filled. If another
 * device has taken the mission over, only a flight in the air counts.
 */
const isUnfinished = (sortie: Sortie, step: MissionStep | null | undefined): boolean => {
  if (isInTheAir(sortie)) return true;
  if (step?.missionSubStep === MissionSubStep.TAKEOVER_PRIMARY_ROLE) return false;
  return !hasLanded(sortie) || isReporting(step);
};

/** Whether the crew is preparing the last flight, flying it or filling its forms. */
export const isAtFlight = (step: MissionStep | null | undefined): boolean =>
  isEntitySortie(step?.missionMainStep) && step?.missionSubStep !== MissionSubStep.FLIGHT_RECORDS;

/**
 * Puts the current flight last, because the crew's actions apply to the last one. The flight that was last `before`
 * stays so until it is finished. One that another device has left in the air replaces it, unless both are in the air.
 */
export const keepCurrentLast = (sorties: Sortie[], before: Sortie[], step?: MissionStep | null): Sortie[] => {
  const last = findTwin(sorties, before.at(-1) ?? {});
  const staysLast = last && (isInTheAir(last) || (isUnfinished(last, step) && !sorties.some(isInTheAir)));
  const current = staysLast ? last : sorties.findLast(isInTheAir);
  return current ? [...sorties.filter((sortie) => sortie !== current), current] : sorties;
};
