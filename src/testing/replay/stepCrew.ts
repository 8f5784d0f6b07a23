import { pick as only } from 'es-toolkit';
import {
  abortSortie,
  addMissingSortie,
  completeFlightDocumentation,
  endSortie,
  skipSortie,
  startSortie,
  updateFlightIssues,
  updateRegularSortieTimePlace,
  updateSortieBatterySetId,
  updateSortieCraftId,
  updateSortiePilotId,
} from '@/features/missionDetails/actions/flights';
import { acceptApprovalConditions } from '@/features/missions/actions/approvals';
import {
  backToFly,
  completeMission,
  onPostMissionDocumentation,
  preparedPreDepartureMission,
  startMission,
  updateNextStep,
} from '@/features/missions/actions/run';
import { hasLanded } from '@/features/missions/rules/flights/flightStatus';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import {
  type MissionId,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '@/features/missions/types';
import {
  calibrateMissionStatusAndStep,
  isHostCall,
  type Move,
  moveOn,
  startNewFlight,
} from '@/features/missionWorkflow/rules/workflowMoves';
import { getMissionRun, getStepLoadingText } from '@/features/missionWorkflow/selectors';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import type { Person } from '@/features/planMission/types';
import { FlightIssueStatus } from '@/features/sortie/types';
import { buildFormResponse, minute } from '../builders';
import { FORMS, nameOf } from './crew';
import type { Diary } from './diary';
import type { Phone } from './phone';
import type { Random } from './random';

const END = WorkflowStep.WFS_POST_MISSION;
const HERE = {
  ...{ latitude: -34, longitude: 151, accuracy: 5, speed: null, heading: null },
  ...{ altitude: null, altitudeAccuracy: null },
};

/** The facts of a flight that no longer change after its take-off. */
export const factsOf = (flight: Pick<Sortie, 'pilotId' | 'craftId' | 'startTime'>) =>
  JSON.stringify(only(flight, ['pilotId', 'craftId', 'startTime']));

type Holder = { deviceId: string; owner: Person; rpas: number[] };

/** Plays a crew that goes through a mission page by page, on a phone that leaves the mission's screen open. */
export const createStepCrew = (
  { chance, pick }: Random,
  diary: Diary,
  { deviceId, owner, rpas }: Holder,
  phone: Phone,
) => {
  const { dispatch } = phone;
  let count = 0;
  let isOpen = false;
  const flight = () => phone.select(getCurrentSortie) as Sortie;

  const perform = (move: Move, id: MissionId) => {
    const handlers = {
      onPreparedPreDepartureMission: () => preparedPreDepartureMission(id),
      onStartMission: () => startMission(id),
      onStartSortie: () => startSortie(id, flight(), []),
      onEndSortie: () => endSortie(id, flight(), new Date().toISOString()),
      onEndMission: () =>
        completeMission(id, MissionStatus.COMPLETED, MissionOutcome.COMPLETED, END, [], nowToTheSecond()),
    };
    for (const effect of move) dispatch(isHostCall(effect) ? handlers[effect.handler]() : effect);
  };

  /** Fills in a page before the crew goes on. */
  const fill = (subStep: MissionSubStep, { id, sorties, approvalConditions = [] }: MissionResult) => {
    const name = nameOf(flight().notes);
    switch (subStep) {
      case MissionSubStep.ACTIVATE_MISSION:
      case MissionSubStep.TAKEOVER_PRIMARY_ROLE:
        crew.claimedAt = Date.now();
        break;
      case MissionSubStep.PRE_MISSION:
        for (const condition of approvalConditions) dispatch(acceptApprovalConditions(id, condition.id, minute(0)));
        diary.note('acceptance', 'accepted');
        break;
      case MissionSubStep.PRE_FLIGHT_CONFIGURATION:
        dispatch(updateSortiePilotId(id, owner.id));
        dispatch(updateSortieCraftId(id, pick(rpas)));
        dispatch(updateSortieBatterySetId(id, 41));
        break;
      case MissionSubStep.START_FLIGHT: {
        jest.setSystemTime(Date.now() + 1000); // no two take off in the same second
        // The crew may have taken over a flight that was set up with another crew's RPA.
        if (!rpas.includes(Number(flight().craftId))) dispatch(updateSortieCraftId(id, pick(rpas)));
        const notes = `${deviceId}:${++count}`;
        dispatch(updateFlightIssues(id, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes }));
        diary.note(nameOf(notes), factsOf({ ...flight(), startTime: nowToTheSecond() }));
        break;
      }
      case MissionSubStep.END_FLIGHT:
        jest.setSystemTime(Date.now() + 1); // nor do two land at once: a corrected flight is recognised by its landing
        for (let i = 0; i < 2; i++)
          dispatch(updateRegularSortieTimePlace(id, { ...HERE, time: nowToTheSecond() }, deviceId));
        if (!hasLanded(flight())) diary.note(`end of ${name}`, new Date().toISOString());
        break;
      case MissionSubStep.POST_FLIGHT: {
        const step = WorkflowStep.WFS_POST_FLIGHT;
        const response = buildFormResponse({ step, formId: pick(FORMS), values: { 1: [name] }, needsSync: true });
        dispatch(completeFlightDocumentation(step, id, [response]));
        diary.note(`answer of ${name} ${response.formId}`, name);
        break;
      }
      case MissionSubStep.FLIGHT_RECORDS: {
        if (chance(0.8)) break;
        const notes = `${deviceId}:${++count}`;
        const details = { pilotId: owner.id, craftId: pick(rpas), duration: 90, notes };
        dispatch(addMissingSortie(id, sorties.length + 1, deviceId, details));
        diary.note(nameOf(notes), factsOf(details));
        break;
      }
    }
  };

  /** The actions of a crew that does something else than go on; undefined if it goes on. */
  const turnAside = (subStep: MissionSubStep, id: MissionId) => {
    if (subStep === MissionSubStep.PRE_FLIGHT_CONFIGURATION && chance(0.1)) return [skipSortie(id, flight())];
    if (subStep === MissionSubStep.POST_MISSION && chance(0.5)) return [backToFly(id)];
    if (subStep === MissionSubStep.FLIGHT_RECORDS && chance(0.1))
      return [
        onPostMissionDocumentation(id),
        updateNextStep(id, MissionMainStep.POST_MISSION, MissionSubStep.POST_MISSION),
      ];
    if (subStep !== MissionSubStep.END_FLIGHT || chance(0.9)) return undefined;
    jest.setSystemTime(Date.now() + 1000);
    diary.note(`end of ${nameOf(flight().notes)}`, nowToTheSecond());
    return [abortSortie(id, flight())];
  };

  const crew = {
    /** When the crew last began the mission or took it over. */
    claimedAt: 0,
    restart: () => {
      isOpen = false;
    },
    act: () => {
      const run = phone.select(getMissionRun);
      if (!run || run.result.forBackup || phone.select(getStepLoadingText)) return;
      const { id, missionStep } = run.result;
      if (!isOpen || !missionStep) {
        isOpen = true;
        perform(calibrateMissionStatusAndStep(run), id);
        return;
      }
      const { missionSubStep } = missionStep;
      const aside = turnAside(missionSubStep, id);
      if (aside) {
        perform(aside, id);
        return;
      }
      fill(missionSubStep, run.result);
      if (missionSubStep !== MissionSubStep.FLIGHT_RECORDS) perform(moveOn(missionSubStep, run), id);
      else perform(chance(0.9) ? startNewFlight(run) : [{ type: 'host', handler: 'onEndMission' }], id);
    },
  };
  return crew;
};
