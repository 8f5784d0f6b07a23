import type { UnknownAction } from '@reduxjs/toolkit';
import { Serviceability } from '@/features/maintenance/types';
import {
  completeFlightDocumentation,
  endSortie,
  newSortie,
  skipSortie,
  startSortie,
  updateFlightIssues,
  updateSortieDetails,
  updateSortieUnlistedRPA,
} from '@/features/missionDetails/actions/flights';
import { acceptApprovalConditions } from '@/features/missions/actions/approvals';
import {
  backToFly,
  completeMission,
  onPostMissionDocumentation,
  storeMission,
  updateRpaServiceabilitySignoff,
} from '@/features/missions/actions/run';
import { sendMissionMessage } from '@/features/missions/actions/sync';
import { hasTakenOff } from '@/features/missions/rules/flights/flightStatus';
import {
  type MissionDiscussion,
  MissionMessageType,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { FlightIssueStatus, SortieStatus } from '@/features/sortie/types';
import { buildFormResponse, buildPerson, DEVICE_ID, minute } from '../builders';
import type { Diary } from './diary';
import type { Random } from './random';

export const FORMS = [61, 62];
export const TEXTS = ['OK', 'Wait'];
const SENDER = buildPerson();

const hasEnded = ({ status }: MissionResult) =>
  [MissionStatus.COMPLETED, MissionStatus.CANCELLED, MissionStatus.FINALISED].includes(status);

/** The name of a flight in the replays, which is the first word of its notes. */
export const nameOf = (notes?: string | null) => `flight ${notes?.split(' ')[0]}`;

type Device = { dispatch: (action: UnknownAction) => void; sendMessage: (message: MissionDiscussion) => void };

/** Plays a crew. Each step does one random thing that a crew does, and notes what must not get lost. */
export const createCrew = ({ chance, pick }: Random, diary: Diary, { dispatch, sendMessage }: Device) => {
  let count = 0;

  const answer = (step: WorkflowStep, value: string) =>
    buildFormResponse({
      step,
      formId: pick(FORMS),
      values: { 1: [value] },
      completed: chance(0.5),
      needsSync: true,
    });

  return (mission: MissionResult) => {
    const { id, status, sorties } = mission;
    const value = String(++count);
    const time = minute(count);
    // An answer may be changed and changed back.
    const said = chance(0.6) ? pick(['yes', 'no']) : value;
    const last = sorties.at(-1);

    const writeMessage = () => {
      const message = { missionId: id, body: pick(TEXTS), issuedAt: time, sender: SENDER };
      dispatch(sendMissionMessage(id, message.body, time, MissionMessageType.UPLOADING, SENDER));
      diary.note(`message ${value}`, message.body);
      sendMessage(message);
    };
    const describe = (notes: string) => {
      if (chance(0.5) && last) dispatch(updateSortieDetails(id, last.number, { notes }));
      else dispatch(updateFlightIssues(id, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes }));
      diary.note(nameOf(notes), notes);
    };
    const addFlight = () => {
      if (status !== MissionStatus.FLYING) return;
      dispatch(newSortie(id, 11, 21, 41, DEVICE_ID));
      const notes = `${value} new`;
      dispatch(updateFlightIssues(id, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes }));
      diary.note(nameOf(notes), notes);
    };
    const changeFlight = () => last && describe(`${last.notes?.split(' ')[0]} ${value}`);
    const fly = () => {
      if (last?.status !== SortieStatus.NOT_STARTED) return;
      skipPrepared(last); // the app has no way from one prepared flight to another
      dispatch(startSortie(id, last, []));
      dispatch(endSortie(id, last, time)); // waits for a last position, which takes a while
    };
    const nameUnlistedRpa = () => {
      const name = `unlisted ${value}`;
      if (!last) return;
      dispatch(updateSortieUnlistedRPA(id, { id: name, name }));
      diary.note(name, name);
    };
    const signOff = () => {
      const serviceability = pick([Serviceability.SERVICEABLE, Serviceability.UNSERVICEABLE]);
      const rpa = { rpaId: 21, unlistedRpaId: null, unserviceablePresetIssuesIndex: [] };
      dispatch(updateRpaServiceabilitySignoff(id, { ...rpa, serviceability }));
      diary.note('sign-off', serviceability);
    };
    const skip = (flight: Sortie) => {
      dispatch(skipSortie(id, flight));
      diary.note(nameOf(flight.notes), 'skipped');
    };
    const skipFlight = () => last?.status === SortieStatus.NOT_STARTED && skip(last); // the app offers it only now
    /** Skips all prepared flights, because the app has no way from a flight's set-up to the end of the mission. */
    const skipPrepared = (flown?: Sortie) =>
      sorties.filter((flight) => flight !== flown && !hasTakenOff(flight)).forEach(skip);
    const answerForMission = () => {
      const response = answer(WorkflowStep.WFS_PRE_MISSION, said);
      dispatch(storeMission(id, status, undefined, response.step, [response]));
      diary.note(`answer of mission ${response.formId}`, said);
    };
    const answerForFlight = () => {
      if (!last) return;
      const response = answer(WorkflowStep.WFS_POST_FLIGHT, said);
      dispatch(completeFlightDocumentation(response.step, id, [response]));
      diary.note(`answer of ${nameOf(last.notes)} ${response.formId}`, said);
    };
    const acceptConditions = () => {
      for (const condition of mission.approvalConditions ?? []) {
        if (condition.approvalConditionsAccepted) continue;
        dispatch(acceptApprovalConditions(id, condition.id, time));
        diary.note('acceptance', 'accepted');
      }
    };
    const changePhase = () => {
      const isFlying = status === MissionStatus.FLYING;
      skipPrepared();
      dispatch(isFlying ? onPostMissionDocumentation(id) : backToFly(id));
      diary.note('phase', isFlying ? MissionStatus.DONE_FLYING : MissionStatus.FLYING);
    };
    const end = () => {
      if (chance(0.6)) return;
      skipPrepared();
      const ended = pick([MissionStatus.COMPLETED, MissionStatus.COMPLETED, MissionStatus.CANCELLED]);
      const outcome = ended === MissionStatus.CANCELLED ? MissionOutcome.INCOMPLETE : MissionOutcome.COMPLETED;
      dispatch(completeMission(id, ended, outcome, WorkflowStep.WFS_POST_MISSION, [], time));
      diary.note('end', ended);
    };

    if (hasEnded(mission)) writeMessage();
    else
      pick([
        addFlight,
        changeFlight,
        fly,
        nameUnlistedRpa,
        signOff,
        skipFlight,
        answerForMission,
        answerForFlight,
        acceptConditions,
        writeMessage,
        changePhase,
        end,
      ])();
  };
};
