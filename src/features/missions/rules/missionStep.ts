import { MissionMainStep, type MissionStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { type LocalPrimaryDeviceInfo, type MissionResult, MissionStatus, type Sortie } from '../types';
import { isKnownHereAlone, isReporting } from './flights/currentFlight';
import { isDeviceInPrimaryRole, TAKEOVER_STEP } from './primaryDevice';
import { hasMissionEnded, isFinalisedOrDeleted, isPastFlying } from './status';

export const at = (missionMainStep: MissionMainStep, missionSubStep: MissionSubStep): MissionStep => ({
  missionMainStep,
  missionSubStep,
});

const { PRE_DEPARTURE, PRE_MISSION, PRE_FLIGHT, IN_FLIGHT, POST_FLIGHT, POST_MISSION } = MissionMainStep;

export const FLIGHT_FORMS = at(POST_FLIGHT, MissionSubStep.POST_FLIGHT);
export const FLIGHT_RECORDS = at(POST_FLIGHT, MissionSubStep.FLIGHT_RECORDS);

type Documentation = { preDeparture: boolean; preMission: boolean };

const stepOfFlight = (sortie: Sortie | undefined): MissionStep => {
  switch (sortie?.status) {
    case SortieStatus.NOT_STARTED:
      return at(PRE_FLIGHT, MissionSubStep.PRE_FLIGHT_CONFIGURATION);
    case SortieStatus.STARTED:
      return at(IN_FLIGHT, MissionSubStep.END_FLIGHT);
    case SortieStatus.COMPLETED:
      // A flight that was added afterwards has no forms.
      return sortie.startTime ? FLIGHT_FORMS : FLIGHT_RECORDS;
    default:
      return FLIGHT_RECORDS;
  }
};

/** The step that follows from the mission's status and its last flight alone. */
export const stepOfStatus = (
  result: MissionResult | null | undefined,
  currentSortie: Sortie | undefined,
  documentation: Documentation,
): MissionStep => {
  switch (result?.status) {
    case MissionStatus.READY_TO_FLY:
      return documentation.preDeparture
        ? at(PRE_DEPARTURE, MissionSubStep.ACTIVATE_PRE_DEPARTURE)
        : at(PRE_MISSION, MissionSubStep.ACTIVATE_MISSION);
    case MissionStatus.ACTIVATED:
      return at(PRE_DEPARTURE, MissionSubStep.PRE_DEPARTURE);
    case MissionStatus.PREPARED:
      return at(PRE_DEPARTURE, MissionSubStep.LAUNCH_ON_SITE_WORKFLOW);
    case MissionStatus.ON_SITE:
      return at(PRE_MISSION, documentation.preMission ? MissionSubStep.PRE_MISSION : MissionSubStep.START_MISSION);
    case MissionStatus.FLYING:
      return result.sorties?.length ? stepOfFlight(currentSortie) : at(PRE_MISSION, MissionSubStep.START_MISSION);
    case MissionStatus.DONE_FLYING:
      return at(POST_MISSION, MissionSubStep.POST_MISSION);
    case MissionStatus.COMPLETED:
    case MissionStatus.FINALISED:
    case MissionStatus.DELETED:
      return at(POST_MISSION, MissionSubStep.MISSION_SUMMARY);
    case MissionStatus.CANCELLED:
      return at(POST_MISSION, MissionSubStep.CANCELLED_MISSION_SUMMARY);
    default:
      return at(PRE_DEPARTURE, MissionSubStep.ACTIVATE_PRE_DEPARTURE);
  }
};

/** The step at which a mission opens. `currentSortie` is the last flight. */
export const initCurrentMissionStep = (
  mainStep: MissionMainStep | null | undefined,
  subStep: MissionSubStep | null | undefined,
  result: MissionResult | null | undefined,
  currentSortie: Sortie | undefined,
  localPrimaryDeviceInfo: LocalPrimaryDeviceInfo | null | undefined,
  deviceIdentifier: string,
  hasPreDeparture: boolean,
  hasPreMission: boolean,
): MissionStep => {
  const status = result?.status;
  const isStored = mainStep && subStep;
  const waits = subStep === MissionSubStep.ACTIVATE_MISSION && status === MissionStatus.READY_TO_FLY;
  let step =
    isStored && !waits && !isFinalisedOrDeleted(status)
      ? at(mainStep, subStep)
      : stepOfStatus(result, currentSortie, { preDeparture: hasPreDeparture, preMission: hasPreMission });
  if (subStep === MissionSubStep.PRE_FLIGHT)
    step = { ...step, missionSubStep: MissionSubStep.PRE_FLIGHT_CONFIGURATION };
  const isRunning =
    status === MissionStatus.ON_SITE || status === MissionStatus.FLYING || status === MissionStatus.DONE_FLYING;
  const isLandedHere = currentSortie && isKnownHereAlone(currentSortie);
  if (isRunning && !isLandedHere && !isDeviceInPrimaryRole(localPrimaryDeviceInfo, deviceIdentifier))
    step = { ...TAKEOVER_STEP };
  return subStep === MissionSubStep.EDIT_SORTIE_DURATION
    ? { ...step, missionSubStep: MissionSubStep.POST_FLIGHT }
    : step;
};

const IMPLIED_STATUSES: Partial<Record<MissionSubStep, MissionStatus>> = {
  [MissionSubStep.ACTIVATE_PRE_DEPARTURE]: MissionStatus.READY_TO_FLY,
  [MissionSubStep.ACTIVATE_MISSION]: MissionStatus.READY_TO_FLY,
  [MissionSubStep.PRE_DEPARTURE]: MissionStatus.ACTIVATED,
  [MissionSubStep.LAUNCH_ON_SITE_WORKFLOW]: MissionStatus.PREPARED,
  [MissionSubStep.PRE_MISSION]: MissionStatus.ON_SITE,
  [MissionSubStep.START_MISSION]: MissionStatus.FLYING,
  [MissionSubStep.PRE_FLIGHT_CONFIGURATION]: MissionStatus.FLYING,
  [MissionSubStep.PRE_FLIGHT]: MissionStatus.FLYING,
  [MissionSubStep.START_FLIGHT]: MissionStatus.FLYING,
  [MissionSubStep.END_FLIGHT]: MissionStatus.FLYING,
  [MissionSubStep.EDIT_SORTIE_DURATION]: MissionStatus.FLYING,
  [MissionSubStep.POST_FLIGHT]: MissionStatus.FLYING,
  [MissionSubStep.POST_MISSION]: MissionStatus.DONE_FLYING,
  [MissionSubStep.MISSION_SUMMARY]: MissionStatus.COMPLETED,
  [MissionSubStep.CANCELLED_MISSION_SUMMARY]: MissionStatus.CANCELLED,
};

export const getMissionStatusByMissionStep = ({
  missionSubStep,
}: Pick<MissionStep, 'missionSubStep'>): MissionStatus | undefined => IMPLIED_STATUSES[missionSubStep];

/**
 * The status to which the stored one has to be corrected, if any. A mission that the office has closed stays closed,
 * and a mission that others have ended stays ended while the crew here fills the forms of its flight.
 */
export const validateMissionStatus = (step: MissionStep, status: MissionStatus): MissionStatus | null | undefined => {
  const implied = getMissionStatusByMissionStep(step);
  const isOver = isFinalisedOrDeleted(status) || (isPastFlying(status) && isReporting(step));
  return implied === status || isOver ? null : implied;
};

export const skipTimeLine = (status: MissionStatus | undefined, subStep: MissionSubStep | undefined): boolean =>
  hasMissionEnded(status) ||
  subStep === MissionSubStep.ACTIVATE_PRE_DEPARTURE ||
  subStep === MissionSubStep.ACTIVATE_MISSION ||
  subStep === MissionSubStep.TAKEOVER_PRIMARY_ROLE;
