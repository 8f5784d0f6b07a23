import { calculateCurrentMissionDocumentationProgress } from '@/features/documentation/rules/stepDocumentation';
import type { RequiredDocumentation } from '@/features/documentation/types';
import { PropulsionSystem } from '@/features/maintenance/types';
import { updateSortiePilotId } from '@/features/missionDetails/actions/flights';
import {
  type DisplayableMission,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '@/features/missions/types';
import { NoticeRelevance, OperatingRequirement } from '@/features/notices/types';
import { SortieStatus } from '@/features/sortie/types';
import * as build from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { MissionMainStep, MissionSubStep as Step } from '../types';
import { findGates } from './gates';
import type { MissionRun } from './missionRun';
import { getCurrentPageSettings } from './pages';
import { calibrateMissionStatusAndStep, isHostCall, type Move, moveOn, takeUp } from './workflowMoves';

const { READY_TO_FLY, PREPARED, ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED } = MissionStatus;

type Given = Partial<MissionResult> & { mission?: Partial<DisplayableMission>; formAt?: string; flags?: string[] };

const runOf = ({ mission: fields, formAt, flags, ...own }: Given): MissionRun => {
  const mission = build.buildMission(fields);
  const result = build.buildMissionResult({
    localPrimaryDeviceInfo: { ...build.buildDeviceEntry(), status: 'SYNCED' },
    ...own,
  });
  const form = { entity: { formId: 1, localId: 'f' }, required: true, progress: { progress: 0, total: 1 } };
  const required = (formAt ? { [formAt]: [{ forms: [form], attachments: [] }] } : {}) as RequiredDocumentation;
  return {
    mission,
    result,
    documentation: calculateCurrentMissionDocumentationProgress(
      result,
      mission,
      required,
      [],
      true,
    ) as MissionRun['documentation'],
    gates: findGates(mission, result, 11),
    featureFlags: flags,
    deviceUniqueId: build.DEVICE_ID,
    resources: {
      crew: mission.missionCrewDetails ?? [],
      crafts: mission.crafts ?? [],
      rpaTypes: mission.rpaTypes,
      batterySets: [],
      equipment: [],
      unlistedPersonnel: [],
      unlistedRpas: [{ id: 'r', name: 'Loan' }],
      unlistedBatterySets: [],
      unlistedEquipment: [],
      rpaTypeList: [],
      equipmentList: [],
      craftList: [build.buildCraft({ id: 29 })],
      personnel: [],
    },
    isServiceabilitySignoffDone: false,
  };
};

/**
 * Describes a move as text: handlers by name, a step or a status by its value, and other actions by their type. An
 * action that claims the primary role ends in "!".
 */
const told = (move: Move) =>
  move
    .map((effect) => {
      if (isHostCall(effect)) return effect.handler;
      const { nextSubStep, status, registerPrimaryDevice } = effect.payload as { [field: string]: string };
      return (nextSubStep ?? status ?? effect.type) + (registerPrimaryDevice ? '!' : '');
    })
    .join(' ');

const approval = { mission: { approvals: [build.buildApproval()] } };
const forbidding = {
  notice: buildNotice({ operatingRequirement: OperatingRequirement.BLOCK }),
  status: NoticeRelevance.APPLICABLE,
  acknowledgementList: [],
};
const flight = (fields: Partial<Sortie>) => ({
  status: FLYING,
  sorties: [build.buildSortie({ startTime: build.minute(1), ...fields })],
});
/** A missing flight that was added to the records. */
const added = flight({ startTime: undefined, takeOff: 'sent' });
const reported: Partial<Sortie> = {
  takeOff: 'sent',
  formResponses: { 'post-flight': [build.buildFormResponse()] },
};
const stored = (missionSubStep: Step) => ({
  missionStep: { missionMainStep: MissionMainStep.POST_MISSION, missionSubStep },
});

test.each<[string, Given, string]>([
  ['ready', { status: READY_TO_FLY }, 'activateMission'],
  ['ready, with forms for the office', { status: READY_TO_FLY, formAt: 'pre-departure' }, 'activate_pre_departure'],
  ['on site with nothing to do', { status: ON_SITE }, 'FLYING startMission'],
  ['on site with conditions to accept', { status: ON_SITE, ...approval }, 'preMission'],
  ['after an aborted flight', flight({ status: SortieStatus.ABORTED }), 'flightRecords'],
  ['behind its position', { status: FLYING, ...stored(Step.POST_MISSION) }, 'DONE_FLYING postMission'],
  ['led by another device', { status: FLYING, localPrimaryDeviceInfo: null }, 'takeover_primary_role'],
])('a mission opens %s', (_, given, expected) => {
  expect(told(calibrateMissionStatusAndStep(runOf(given)))).toBe(expected);
});

test.each<[Given, string]>([
  [{ status: ON_SITE }, 'startMission start_mission!'],
  [{ status: ON_SITE, ...approval }, 'preMission'],
  [flight({ status: SortieStatus.STARTED }), 'endFlight'],
  [flight({ status: SortieStatus.ABORTED }), 'flightRecords'],
  [added, 'flightRecords'],
  [{ status: DONE_FLYING }, 'postMission'],
  [{ ...added, status: DONE_FLYING }, 'postMission'],
  [{ status: COMPLETED, dirty: true }, 'missionSummary'],
  [{ ...flight({ takeOff: 'unsent', dirty: true }), status: DONE_FLYING }, 'postFlight'],
  [{ ...flight({ takeOff: 'sent' }), status: DONE_FLYING }, 'postFlight'],
  [{ ...flight({ takeOff: 'sent' }), status: CANCELLED, dirty: true }, 'cancelledMissionSummary'],
  [{ ...flight(reported), status: DONE_FLYING }, 'postMission'],
  [{ ...flight(reported), status: DONE_FLYING, isReportBegun: true }, 'postFlight'],
])('takeover %# leads to the step of the mission', (given, expected) => {
  expect(told(takeUp(Step.TAKEOVER_PRIMARY_ROLE, runOf(given)))).toBe(
    `register_mission_primary_device ${expected} update_global_render_key`,
  );
});

test.each([
  ['has begun to set up is', SortieStatus.NOT_STARTED, 1],
  ['has in the air is not', SortieStatus.STARTED, 0],
])('a flight that another device %s that of the person who takes the mission over', (_, status, times) => {
  const run = { ...runOf(flight({ status, pilotId: 12 })), userId: 11 };
  const moves = takeUp(Step.TAKEOVER_PRIMARY_ROLE, run).filter(updateSortiePilotId.match);
  expect(moves).toEqual(Array(times).fill(updateSortiePilotId(run.result.id, 11)));
});

test.each<[Step, Given, string]>([
  [Step.ACTIVATE_PRE_DEPARTURE, { formAt: 'pre-departure' }, 'preDeparture activate_pre_departure_mission!'],
  [Step.ACTIVATE_PRE_DEPARTURE, {}, 'launch_on_site_workflow prepared_pre_departure_mission!'],
  [Step.LAUNCH_ON_SITE_WORKFLOW, { status: PREPARED, formAt: 'pre-mission' }, 'preMission activate_mission!'],
  [Step.ACTIVATE_MISSION, approval, 'preMission activate_mission!'],
  [Step.ACTIVATE_MISSION, { mission: { missionNoticeList: [forbidding] } }, 'preMission activate_mission!'],
  [Step.ACTIVATE_MISSION, {}, 'startMission start_mission!'],
  [Step.ACTIVATE_MISSION, { status: FLYING, localPrimaryDeviceInfo: null }, 'takeover_primary_role'],
  [Step.ACTIVATE_MISSION, { status: COMPLETED }, 'missionSummary'],
])('beginning a mission at %s (%#)', (subStep, given, expected) => {
  expect(told(takeUp(subStep, runOf(given)))).toBe(expected);
});

const answered = (craft: number) => ({
  'pre-flight': [build.buildFormResponse({ relatedEntityType: 'Craft', relatedEntityId: craft })],
});
const CONFIRM = 'update_sortie_basic_configuration';
const CLEAR = `clear_sortie_responses ${CONFIRM}`;
const UPLOAD = 'onsite_attachment_upload_check';

test.each<[Step, Given, string]>([
  [Step.PRE_DEPARTURE, {}, 'launch_on_site_workflow onPreparedPreDepartureMission'],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ craftId: 21, formResponses: answered(21) }), CONFIRM],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ craftId: 22 }), CLEAR],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ craftId: 21, formResponses: answered(22) }), CLEAR],
  [Step.END_FLIGHT, { flags: ['dummy-log-files'] }, 'onEndSortie stop_dummy_flight_logging'],
  [Step.POST_FLIGHT, flight({}), 'flightRecords'],
  [Step.POST_FLIGHT, { status: DONE_FLYING }, 'postMission'],
  [Step.POST_MISSION, { status: COMPLETED }, ''],
  [Step.MISSION_SUMMARY, {}, `clear_mission_responses ${UPLOAD}`],
  [Step.CANCELLED_MISSION_SUMMARY, { dirty: true, outcome: MissionOutcome.INCOMPLETE }, `onEndMission ${UPLOAD}`],
  [Step.CANCELLED_MISSION_SUMMARY, { status: CANCELLED, dirty: true }, UPLOAD],
])('going on from %s (%#)', (subStep, given, expected) => {
  expect(told(moveOn(subStep, runOf({ confirmedRpa: 21, ...given })))).toBe(expected);
});

const fuel = {
  mission: { rpaTypes: { 31: { id: 31, make: '', model: '', propulsionSystem: PropulsionSystem.FUEL } } },
};

test.each<[Step, Given, string, boolean]>([
  [Step.PRE_DEPARTURE, {}, '>', true],
  [Step.PRE_DEPARTURE, { formAt: 'pre-departure' }, '0 / 1', false],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ batterySetId: null }), '2 / 3', false],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ batterySetId: 0 }), '3 / 3', true],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ batterySetId: 0, craftId: 29 }), '2 / 3', false],
  [Step.PRE_FLIGHT_CONFIGURATION, flight({ batterySetId: 0, pilotId: 19 }), '2 / 3', false],
  [Step.PRE_FLIGHT_CONFIGURATION, { ...flight({ batterySetId: null }), ...fuel }, '2 / 2', true],
  [Step.PRE_FLIGHT_CONFIGURATION, { ...flight({ batterySetId: null, unlistedRpaId: 'r' }), ...fuel }, '2 / 3', false],
  [Step.POST_FLIGHT, {}, '0 / 0', true],
  [Step.POST_MISSION, {}, '', true],
  [Step.POST_MISSION, { flags: ['serviceabilitySignoff'] }, '', false],
])('the progress of %s (%#)', (subStep, given, aux, isCompleted) => {
  expect(getCurrentPageSettings(subStep, runOf(given))).toMatchObject({ aux, isCompleted });
});

test.each([
  [{}, true],
  [approval, false],
])(
  'finished pre-mission forms complete the step only if nothing else waits to be accepted (%#)',
  (given, isCompleted) => {
    const run = runOf({ formAt: 'pre-mission', ...given });
    run.documentation.preMissionDocumentation.calculatedProgress = { progress: 1, total: 1 };
    expect(getCurrentPageSettings(Step.PRE_MISSION, run)).toMatchObject({ aux: '1 / 1', isCompleted });
  },
);
