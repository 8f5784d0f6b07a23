import { isEntitySortie } from '@/features/missionWorkflow/rules/isEntitySortie';
import { MissionMainStep, type MissionStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { type MissionResult, MissionStatus, type Sortie } from '../../types';
import { hasLanded, isInTheAir } from './flightStatus';
import { findTwin } from './sortieTwins';

/** Nobody else knows that it is in the air, so that it is landed here, whoever has the mission's primary role. */
export const isKnownHereAlone = (flight: Sortie) => isInTheAir(flight) && flight.takeOff === 'unsent';

/** Its flight's timer runs on this device. Nothing may make the crew wait to stop it, not even the choice of a backup. */
export const isTimerRunning = ({ status, sorties, localPrimaryDeviceInfo }: MissionResult): boolean => {
  const current = sorties.at(-1);
  if (status !== MissionStatus.FLYING || !current) return false;
  return isKnownHereAlone(current) || (localPrimaryDeviceInfo?.endTime === null && isInTheAir(current));
};

/** The same of the running instant mission, which is its own flight. Unsent, it may be known here alone. */
export const isInstantTimerRunning = ({ status, dirty, localPrimaryDeviceInfo }: MissionResult): boolean =>
  status === MissionStatus.FLYING && (dirty || localPrimaryDeviceInfo?.endTime === null);

/** The crew fills the forms of the flight that has landed last. */
export const isReporting = (step: MissionStep | null | undefined): boolean =>
  step?.missionMainStep === MissionMainStep.POST_FLIGHT && step.missionSubStep !== MissionSubStep.FLIGHT_RECORDS;

type Reported = Pick<MissionResult, 'sorties' | 'isReportBegun'>;

/** Nobody has filled any form of the landed flight yet, or the crew here has begun and not gone on from them. */
export const isReportOpen = ({ sorties, isReportBegun }: Reported): boolean =>
  isReportBegun || !sorties.at(-1)?.formResponses[WorkflowStep.WFS_POST_FLIGHT]?.length;

/**
 * Where a takeover by others has come between, the flight that was flown here may still lack its forms. One that was added
 * afterwards has none.
 */
export const isReportDue = (result: Reported): boolean => {
  const last = result.sorties.at(-1);
  return Boolean(last?.takeOff && last.startTime) && last?.status === SortieStatus.COMPLETED && isReportOpen(result);
};

/** One that has landed is unfinished while its forms are being filled. Where another device flies the mission, it goes on. */
const isUnfinished = (sortie: Sortie, step: MissionStep | null | undefined): boolean => {
  if (isInTheAir(sortie)) return true;
  if (step?.missionSubStep === MissionSubStep.TAKEOVER_PRIMARY_ROLE) return false;
  return !hasLanded(sortie) || isReporting(step);
};

/** The crew is preparing the last flight, flying it or filling its forms. */
export const isAtFlight = (step: MissionStep | null | undefined): boolean =>
  isEntitySortie(step?.missionMainStep) && step?.missionSubStep !== MissionSubStep.FLIGHT_RECORDS;

/**
 * The crew's actions mean the last flight: the one that was last `before` stays last until it is finished. One that another
 * device has left in the air comes first, unless this one is in the air too.
 */
export const keepCurrentLast = (sorties: Sortie[], before: Sortie[], step?: MissionStep | null): Sortie[] => {
  const last = findTwin(sorties, before.at(-1) ?? {});
  const staysLast = last && (isInTheAir(last) || (isUnfinished(last, step) && !sorties.some(isInTheAir)));
  const current = staysLast ? last : sorties.findLast(isInTheAir);
  return current ? [...sorties.filter((sortie) => sortie !== current), current] : sorties;
};
