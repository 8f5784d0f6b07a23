import type { UnknownAction } from '@reduxjs/toolkit';
import { point } from '@turf/helpers';
import { compact, uniq } from 'es-toolkit';
import { app } from '@/core/app';
import { getMissionResultsIsDraftSyncing, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { storeAttachment } from '@/features/attachments/actions';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
import {
  fetchServerDocumentation,
  updateMissionResponses,
  updateMultipleServerDocumentation,
} from '@/features/documentation/actions';
import { toLocalId } from '@/features/documentation/rules/sync';
import { getCurrentMissionDocumentationProgress } from '@/features/documentation/selectors';
import type {
  DocumentationResponse,
  FormResponse,
  FormResponsesByStep,
  ServerDocumentation,
} from '@/features/documentation/types';
import { getUnsyncedData } from '@/features/home/selectors/unsyncedData';
import { logoutUser } from '@/features/login/actions';
import { type LocationFeature, LocationFeatureType, type MapFeature } from '@/features/map/types';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { cloneMission } from '@/features/missions/actions/copies';
import {
  refreshMissionList,
  refreshMissions,
  selectMission,
  switchToInstantMission,
} from '@/features/missions/actions/list';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { sendMissionMessage } from '@/features/missions/actions/sync';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionList } from '@/features/missions/selectors/list';
import { getHasMissingMission, getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import {
  type DisplayableMission,
  type MissionLocation,
  MissionMessageType,
  MissionStatus,
} from '@/features/missions/types';
import { replaceMissionNotams } from '@/features/notams/actions';
import type { MissionNotam } from '@/features/notams/types';
import { prepareSelectedOrgOfflineModeData, updateWorkflowDocumentations } from '@/features/offlineMode/actions';
import {
  getCurrentOrgOfflineMissionPlanningDetails,
  getSelectedOfflineMissionWorkflowId,
} from '@/features/offlineMode/selectors';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { CoreRole } from '@/features/organisations/types';
import * as navigation from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { fileTransfer } from '@/platform/fileTransfer';
import { stateFiles } from '@/platform/stateFiles';
import {
  buildApproval,
  buildFormResponse,
  buildMission,
  buildOrganisation,
  buildPerson,
  minute,
} from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection, buildServerDocumentation } from '@/testing/buildForms';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { noteMaintenance } from '@/testing/maintenance';
import { MISSION, takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import {
  APPROVED_WORKFLOW,
  drawArea,
  fillNewPlan,
  PLAIN_WORKFLOW,
  PLANNING_WATCHERS,
  readyToPlan,
  savePlanningForm,
  writeNotes,
} from '@/testing/planningPhone';
import {
  ANSWERS,
  CREATE,
  createPlanningServer,
  DELETE,
  DOCUMENTATION,
  LOCATION,
  READY,
  SUBMIT,
  UPDATE,
} from '@/testing/replay/planningServer';
import { endApp, startApp } from '@/testing/startApp';
import {
  byForm,
  recalculateWorkflow,
  startLoadingDraftForPlanning,
  updateAdditionalRpas,
  updateBackendExistingLocation,
  updateCrewMember,
  updateEquipmentList,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateSubmittedDraftMissionLockStatus,
  updateTimezone,
} from '../actions/draft';
import { updateRpaRegisterStatuses } from '../actions/registers';
import {
  createNewMission,
  initiateMissionApprovalsResubmit,
  initiateSaveDraftToMissionResult,
  removeDraftMission,
  saveDraftToMissionResult,
  updateDraftMissionWorkflow,
} from '../actions/saving';
import { changeFlightRadius } from '../components/fields/location/locationEdits';
import { openForm } from '../components/form/openForm';
import { createFlightAreaLocationFeature, initCircle } from '../rules/flightArea';
import { isOpenApproval, PRE_SUBMIT } from '../rules/presubmit';
import {
  getCurrentDraftLockStatus,
  getLocationFeatures,
  getMissionApprovalsRequireResubmit,
  getNewMissionDetails,
  getNewMissionLocation,
  getRpaRegisterStatuses,
} from '../selectors';
import { ApprovalStatus, PlanMissionTitles, RegisterStatus } from '../types';

jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  navigate: jest.fn(),
  backTo: jest.fn(),
  getNavigationState: jest.fn(),
  goBack: jest.fn(),
}));
const alert = jest.spyOn(alerts, 'show');
const show = (name: string) =>
  jest.mocked(navigation.getNavigationState).mockReturnValue({ routes: [{ name }] } as never);

const { DRAFT, READY_TO_FLY } = MissionStatus;
const ID = 1001;
const leave = initiateSaveDraftToMissionResult(true);
const fly = createNewMission(true);
const renamePlan = (name: string) => updateGeneralMissionDetails(PlanMissionTitles.TITLE_MISSION_NAME, name);
const flySaved = updateDraftMissionWorkflow(true, ID);
const [offline, online] = [checkDeviceConnection(false), checkDeviceConnection(true)];

const start = async ({ isOfflineReady = false, workflow = PLAIN_WORKFLOW } = {}) => {
  jest.clearAllMocks();
  alert.mockResolvedValue('OK');
  show('planMission');
  const platform = createPlanningServer();
  const server = startFakeServer(platform.routes);
  const phone = await startApp(PLANNING_WATCHERS, readyToPlan(isOfflineReady));
  jest.useFakeTimers();
  const act = async (...actions: UnknownAction[]) => {
    for (const action of actions) phone.dispatch(action);
    await pass(4);
  };
  await act(...fillNewPlan('Dam survey', workflow));
  const plan = () => phone.select(getNewMissionDetails);
  return {
    ...phone,
    ...platform,
    server,
    act,
    plan,
    planId: () => toPlanId(plan()) ?? '',
    results: () => phone.select(getMissionResultList),
    status: () => phone.select(getPlanMissionStatus),
    writes: () =>
      server.calls
        .map(({ name }) => name.replace('/mobileapi/user/missionPlanning', ''))
        .filter((name) => !/^GET|^QUERY|\/missions/.test(name)),
  };
};

afterEach(() => {
  jest.useRealTimers();
});

const FREE = { saving: false, updating: false };

describe('Fly', () => {
  test('a draft saved with its workflow is updated, made ready and opened, also without its documentation', async () => {
    const { act, server, writes, missions, plan, status, results } = await start();
    await act(createNewMission(false, PLAIN_WORKFLOW));
    expect(plan()).toMatchObject({ missionId: ID, unsavedMissionId: null });
    server.on(DOCUMENTATION, refusal(500));
    const acknowledgement = {
      orgId: 5,
      missionId: ID,
      noticeId: 7,
      personId: 11,
      acknowledged: true,
      acknowledgementTime: minute(1),
      forPlanMission: true,
    };
    await act(
      writeNotes('Windy'),
      drawArea(80),
      { type: updateNoticeAcknowledgement.type, payload: acknowledgement },
      flySaved,
    );
    expect(writes()).toEqual(['POST ', 'PUT /1001', 'PUT /1001/location', 'POST /1001/notices', 'PUT /1001/ready']);
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Windy' }]);
    expect(results()).toMatchObject([{ id: ID, status: READY_TO_FLY }]);
    expect(plan().missionId).toBeNull();
    expect(status()).toMatchObject({ ...FREE, error: null });
    expect(navigation.navigate).toHaveBeenCalledWith('missionDetail', { missionId: ID });
  });

  test.each([PLAIN_WORKFLOW, APPROVED_WORKFLOW])(
    'choosing workflow %d neither starts nor submits',
    async (workflow) => {
      const { act, missions, planId, writes, answers } = await start({ workflow });
      await act(offline, leave, savePlanningForm(planId(), 'yes'));
      await act(online, createNewMission(false, workflow, false));
      expect(missions).toMatchObject([{ status: DRAFT }]);
      expect(answers.get(ID)).toBe('yes');
      expect(writes().join()).not.toMatch(/submit|ready/);
    },
  );

  test('waits for a save that is under way, and makes no second mission', async () => {
    const { act, server, routes, missions } = await start();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(writeNotes('Later'), fly);
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Later' }]);
  });

  test.each([
    ['a bare 502', CREATE, () => refusal(502, '', { status: undefined }), 0],
    ["a portal's record", CREATE, () => ({ login: 'required' }), 0],
    ['no reply', CREATE, silence, 0],
    ['a failure after the id has come', READY, () => refusal(503), 1],
  ])('%s is told and leaves the plan a draft', async (_, route, answer, count) => {
    const { act, server, status, plan, planId, results, missions } = await start({ isOfflineReady: true });
    server.on(route, answer);
    await act(offline, leave, savePlanningForm(planId(), 'yes'));
    await act(online, fly);
    if (answer === silence) await pass(125);
    expect(status()).toMatchObject({ ...FREE, error: expect.stringContaining('message') });
    expect(plan().name).toBe('Dam survey');
    expect(results()).toMatchObject([{ status: DRAFT }]);
    expect(missions).toHaveLength(count);
  });

  test('a server that fails to create it gets it as an offline mission', async () => {
    const { act, server, writes, results } = await start({ isOfflineReady: true });
    server.on(CREATE, refusal(503));
    await act(fly);
    expect(writes()).toEqual(['POST ', 'POST /offline']);
    expect(results()).toMatchObject([{ id: ID, status: READY_TO_FLY }]);
  });

  test('without a connection and without offline planning it says so', async () => {
    const { act, status, writes } = await start();
    await act(offline, fly);
    expect(alert).toHaveBeenCalledWith('No Internet Connection', expect.any(String));
    expect(status()).toMatchObject(FREE);
    expect(writes()).toEqual([]);
  });

  test.each([
    ['new', false],
    ['saved', true],
  ])('a %s draft started offline reaches the server once, with its edits', async (_, isSaved) => {
    const { act, missions, results, answers, planId } = await start({ isOfflineReady: true });
    if (!isSaved) await act(offline);
    await act(leave);
    await act(offline, writeNotes('Offline'), savePlanningForm(planId(), 'yes'), isSaved ? flySaved : fly);
    expect(results()).toMatchObject([{ status: READY_TO_FLY, dirty: true }]);
    show('home');
    await act(online);
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Offline' }]);
    expect(answers.get(ID)).toBe('yes');
    expect(results()).toMatchObject([{ id: ID, dirty: false }]);
  });

  test('a saved draft started offline stays started when its first sync fails and a refresh comes', async () => {
    const { act, server, missions, results } = await start({ isOfflineReady: true });
    await act(leave);
    await act(offline, flySaved);
    server.on(UPDATE, refusal(500), 1);
    await act(refreshMissionList(), online);
    expect(results()).toMatchObject([{ status: READY_TO_FLY }]);
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: READY_TO_FLY }]);
  });

  test.each([
    ['at once', []],
    ['after a refresh', [refreshMissionList()]],
  ])('a start whose reply was lost is no work of others, and takes what is edited since: %s', async (_, before) => {
    const { act, server, routes, missions, results } = await start();
    await act(leave);
    server.on(READY, takeAndLose(routes[READY]), 1);
    await act(flySaved);
    await act(...before);
    await act(writeNotes('Later'), flySaved);
    expect(alert).not.toHaveBeenCalled();
    expect(navigation.navigate).toHaveBeenCalledWith('missionDetail', { missionId: ID });
    show('home');
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Later' }]);
    expect(results()).toMatchObject([{ status: READY_TO_FLY, dirty: false }]);
  });

  test('answers that failed follow with the next sync', async () => {
    const { act, server, answers, planId } = await start();
    await act(leave);
    server.on(ANSWERS, refusal(500));
    await act(savePlanningForm(planId(), 'yes'), flySaved);
    await act(refreshMissionList());
    expect(answers.get(ID)).toBe('yes');
  });

  test('tells when the server copy cannot be fetched', async () => {
    const { act, server, status } = await start();
    await act(leave);
    server.on(MISSION, refusal(500));
    await act(flySaved);
    expect(status()).toMatchObject({ ...FREE, error: expect.stringContaining('500') });
  });

  test('a draft taken over elsewhere goes on as a clone with its own area', async () => {
    const { act, missions, server, select } = await start();
    await act(leave);
    const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
    const notams = [{ ...notam, completeMessage: 'CRANE' }];
    await act(replaceMissionNotams(ID, notams));
    Object.assign(missions[0] ?? {}, { status: MissionStatus.FLYING, notams });
    alert.mockResolvedValue('Clone');
    await act(flySaved);
    expect(alert.mock.calls[0]?.[0]).toBe('Mission Status Changed');
    expect(select(getCurrentMissionId)).toBeNull();
    await act(fly);
    expect(server.calls.findLast(({ name }) => name === CREATE)?.body).toMatchObject({
      mission: { locationId: null, notams: [notam] },
      location: { features: [{}] },
    });
  });
});

test('a draft that the office has given to another pilot goes on as a clone under the user alone', async () => {
  const { act, missions, edit, plan } = await start();
  await act(leave);
  for (const mission of missions) {
    const [pilot] = mission.missionCrewDetails.map((entry) => ({ ...entry, person: { ...entry.person, id: 12 } }));
    const spotter = { role: { id: 3 }, person: { id: 13 } };
    edit(mission, { missionCrewDetails: [pilot, spotter] as DisplayableMission['missionCrewDetails'] });
  }
  await act(refreshMissionList());
  alert.mockResolvedValue('Clone');
  await act(flySaved);
  expect(plan().missionCrew).toEqual([
    { personId: 13, missionRoleId: 3 },
    { personId: 11, missionRoleId: 1 },
  ]);
});

test('a workflow that is chosen while the draft is saved in place keeps its own forms', async () => {
  const { act, server, routes, select, plan } = await start({ isOfflineReady: true });
  server.on('GET /mobileapi/user/missionPlanning/workflows', [{ workflowId: 100 }, { workflowId: 200 }]);
  await act(prepareSelectedOrgOfflineModeData(5));
  server.on(CREATE, after(6000, routes[CREATE]));
  await act(saveDraftToMissionResult(plan(), select(getNewMissionLocation), undefined, undefined, false, true));
  await act(
    updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, APPROVED_WORKFLOW),
    recalculateWorkflow(APPROVED_WORKFLOW),
  );
  expect(plan().missionId).toBe(ID);
  expect(select(getSelectedOfflineMissionWorkflowId)).toBe(200);
});

test('Submit moves the answers to the approvals, and sends again only what has not arrived', async () => {
  const { act, server, routes, select, planId, status } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  server.on(SUBMIT, refusal(500), 1).on(SUBMIT, takeAndLose(routes[SUBMIT]), 1);
  await act(savePlanningForm(planId(), 'yes'), flySaved);
  const submits = (): ServerCall[] => server.calls.filter(({ name }) => name.endsWith('submit'));
  const [first, second] = submits().map(({ parts }) => Number(parts[0]));
  expect(submits()[0]?.body).toMatchObject({
    formResponses: [{ requiringEntityId: first, localId: `pre-submit-MissionApproval-${first}-61` }],
  });
  expect(select(getMissionApprovalsRequireResubmit)).toMatchObject({ [ID]: { resubmit: [first, second] } });
  expect(status()).toMatchObject(FREE);
  await act(initiateMissionApprovalsResubmit());
  expect(submits().slice(2)).toMatchObject([{ parts: [String(second)] }]);
  expect(select(getMissionApprovalsRequireResubmit)).toBeNull();
  expect(navigation.navigate).toHaveBeenLastCalledWith('home');
});

test('a submission that ends while its person is elsewhere calls nobody back', async () => {
  const { act, server, routes, select, planId } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  server.on(SUBMIT, (request) => {
    show('missionDetail');
    return routes[SUBMIT](request);
  });
  await act(savePlanningForm(planId(), 'yes'), flySaved);
  expect(select(getMissionApprovalsRequireResubmit)).toBeNull();
  expect(navigation.navigate).not.toHaveBeenCalledWith('home');
});

describe('a form that an approval requires', () => {
  const startNew = async () => {
    const phone = await start({ workflow: APPROVED_WORKFLOW });
    const form = buildRequiredForm(61, []);
    form.entity.formVersionId = buildFormResponse().formVersionId;
    phone.server.on(DOCUMENTATION, () => {
      const id = phone.missions[0]?.approvals[0]?.id ?? 0;
      const required = { ...form, requiringEntityType: 'MissionApproval', requiringEntityId: id };
      const steps = { [PRE_SUBMIT]: { forms: [required], attachments: [] } };
      return buildServerDocumentation({ missionId: ID, missionApprovalRequiredDocumentation: { [id]: steps } });
    });
    return phone;
  };
  const statuses = ([mission]: DisplayableMission[]) => mission?.approvals.map(({ status }) => status);

  test('holds back a new plan that could not show it yet, until it is filled in', async () => {
    const { act, missions, status, plan, server } = await startNew();
    await act(fly);
    expect([statuses(missions), server.asked('/documentation')]).toEqual([['DRAFT', 'DRAFT'], [expect.anything()]]);
    expect(alert).toHaveBeenCalledWith('We need a few more details', expect.stringContaining('documentation'));
    expect([plan().missionId, status()]).toMatchObject([ID, { ...FREE, error: null }]);
    expect(navigation.navigate).not.toHaveBeenCalledWith('home');
    await act(savePlanningForm(ID, 'yes'), flySaved);
    expect(statuses(missions)).toEqual(['PENDING', 'PENDING']);
  });

  test('holds it back also while nobody can tell, which is said', async () => {
    const { act, server, missions, status } = await startNew();
    server.on(DOCUMENTATION, refusal(500));
    await act(fly);
    expect(statuses(missions)).toEqual(['DRAFT', 'DRAFT']);
    expect(status()).toMatchObject({ ...FREE, error: expect.any(String) });
  });
});

test('Submit asks again for an approval that has been cancelled beside one that stands', async () => {
  const { act, missions } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  Object.assign(missions[0]?.approvals[0] ?? {}, { status: ApprovalStatus.CANCELLED });
  await act(flySaved);
  expect(missions[0]?.approvals.map(({ status }) => status)).toEqual(['CANCELLED', 'PENDING', 'PENDING']);
});

test('after a rejection, Submit asks for new approvals and gives them the form as it was filled since', async () => {
  const { act, server, missions } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  await act(savePlanningForm(ID, 'first'), flySaved);
  for (const approval of missions[0]?.approvals ?? []) approval.status = ApprovalStatus.REJECTED;
  await act(refreshMissionList());
  await act(savePlanningForm(ID, 'second'), flySaved);
  expect(server.calls.findLast(({ name }) => name.endsWith('submit'))?.body).toMatchObject({
    formResponses: [{ requiringEntityId: missions[0]?.approvals[2]?.id, values: { 1: ['second'] } }],
  });
});

test.each<[ApprovalStatus, string, UnknownAction[]]>([
  [ApprovalStatus.REVISION_REQUIRED, 'known', [refreshMissionList()]],
  [ApprovalStatus.REJECTED, 'known', [refreshMissionList()]],
  [ApprovalStatus.REJECTED, 'not known', []],
])(
  'after %s, %s here, the form opens with the text of the crew, which is submitted again',
  async (status, _, refresh) => {
    const { act, select, server, missions } = await start({ workflow: APPROVED_WORKFLOW });
    await act(leave);
    await act(savePlanningForm(ID, 'terns'), flySaved);
    const [first] = missions[0]?.approvals ?? [];
    for (const approval of missions[0]?.approvals ?? []) approval.status = status;

    const authority = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82, name: 'Harbour' };
    const sections = [buildSection([buildControl(1, 'text', { required: true })])];
    const form = buildRequiredForm(61, sections, authority);
    form.entity.formVersionId = buildFormResponse().formVersionId;
    const given = {
      requiringEntityType: 'MissionApproval',
      requiringEntityId: first?.id,
      submittedTime: minute(1),
      sections,
    };
    server.on(DOCUMENTATION, () =>
      buildServerDocumentation({
        missionId: ID,
        missionRequiringEntities: missions[0]?.approvals.some(isOpenApproval) ? [] : [authority],
        missionRequiredDocumentation: { [PRE_SUBMIT]: { forms: [form], attachments: [] } },
        missionDocumentation: {
          formResponses: {
            [PRE_SUBMIT]: [buildFormResponse({ ...given, needsSync: undefined, values: { 1: ['terns'] } })],
          },
        },
      }),
    );
    await act(...refresh, selectMission(ID), fetchServerDocumentation(ID));
    const planning = select(getCurrentMissionDocumentationProgress)?.preSubmitDocumentation;
    const [entry] = planning?.documentation ?? [];
    const [asked] = entry?.forms ?? [];
    const isOfForm = ({ localId }: FormResponse) => localId === asked?.entity.localId;
    expect([asked?.completed, entry?.formResponses?.[61]?.find(isOfForm)?.values]).toEqual([true, { 1: ['terns'] }]);

    await act(flySaved);
    expect(server.calls.findLast(({ name }) => name.endsWith('submit'))?.body).toMatchObject({
      formResponses: [{ requiringEntityId: missions[0]?.approvals[2]?.id, values: { 1: ['terns'] } }],
    });
  },
);

describe('an answer to the form of a workflow that the plan does not have', () => {
  const workflows = [APPROVED_WORKFLOW, PLAIN_WORKFLOW];
  const keyOf = (workflow: number) => ({ requiringEntityType: 'Mission', requiringEntityId: workflow });
  const localIdOf = (workflow: number) => toLocalId(PRE_SUBMIT, keyOf(workflow), 61);
  const download = (workflowVersionId: number) => {
    const form = buildRequiredForm(61, [], keyOf(workflowVersionId));
    form.entity.localId = localIdOf(workflowVersionId);
    const missionRequiredDocumentation = { [PRE_SUBMIT]: { forms: [form], attachments: [] } };
    const workflow = { workflowId: workflowVersionId - 1, workflowVersionId, missionRequiredDocumentation };
    return workflow as object as WorkflowRequiredDocumentation;
  };

  /** A new plan with an answer for each workflow. */
  const answerBoth = async () => {
    const phone = await start({ isOfflineReady: true });
    const documentation = buildServerDocumentation({ missionId: ID, missionDocumentation: { formResponses: {} } });
    phone.server.on(DOCUMENTATION, documentation);
    await phone.act(offline, updateWorkflowDocumentations(5, workflows.map(download)), leave);
    for (const workflow of workflows) {
      const key = { ...keyOf(workflow), step: PRE_SUBMIT, localId: localIdOf(workflow) };
      const response = buildFormResponse({ ...key, needsSync: true });
      await phone.act(completePlanningDocumentation(phone.planId(), DRAFT, null, PRE_SUBMIT, [response], false));
    }
    const sent = () =>
      phone.server.calls
        .flatMap(({ body }) => (body as { formResponses?: FormResponsesByStep })?.formResponses?.[PRE_SUBMIT] ?? [])
        .map(({ requiringEntityId }) => requiringEntityId);
    return { ...phone, sent, waits: () => phone.select(getUnsyncedData) };
  };

  test('is neither sent nor lost, and goes once that is chosen', async () => {
    const { act, sent, waits } = await answerBoth();
    await act(online, leave);
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW], '']);
    await act(startLoadingDraftForPlanning(ID));
    await act(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, APPROVED_WORKFLOW), leave);
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW, APPROVED_WORKFLOW], '']);
  });

  test('does not go with a mission that was started without a connection', async () => {
    const { act, sent, waits } = await answerBoth();
    await act(fly, online);
    await act(refreshMissionList());
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW], '']);
  });
});

test('approvals that the app had not finished submitting when it ended are offered again', async () => {
  const { act, server } = await start({ workflow: APPROVED_WORKFLOW });
  server.on(SUBMIT, silence).on(SUBMIT, refusal(500), 1);
  await act(fly);
  jest.useRealTimers();
  const again = await startApp(PLANNING_WATCHERS);
  expect(again.select(getMissionApprovalsRequireResubmit)?.[ID]?.resubmit).toHaveLength(2);
  expect(again.select(getPlanMissionStatus)).toMatchObject(FREE);
});

test("a form that is changed under its authority after the approval has been asked for replaces the approval's", async () => {
  const { act, answers } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  for (const value of ['first', 'second']) await act(savePlanningForm(ID, value), leave);
  expect(answers.get(ID)).toBe('second');
});

test('of two answers that wait to be sent, the last one goes, though the clock was put back between them', async () => {
  const { act, answers } = await start({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  await act(offline, savePlanningForm(ID, 'first'));
  jest.setSystemTime(Date.now() - 3600000);
  await act(savePlanningForm(ID, 'second'), online, leave);
  expect(answers.get(ID)).toBe('second');
});

describe('a planning form that the server has accepted', () => {
  const half = buildFormResponse({
    ...{ step: PRE_SUBMIT, requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82 },
    ...{ completed: false, values: { 1: [''] } },
  });
  const save = (response: FormResponse) =>
    completePlanningDocumentation(ID, DRAFT, null, PRE_SUBMIT, [{ ...response, needsSync: true }], false);

  /** Half filled here and then finished on another device, at a time that is late for this one. */
  const finishElsewhere = async () => {
    const phone = await start({ workflow: APPROVED_WORKFLOW });
    const opened = { step: PRE_SUBMIT, formResponses: [half] } as unknown as DocumentationResponse;
    await phone.act(leave, updateMissionResponses(ID, DRAFT, opened), save(half), leave);
    const requiringEntityId = phone.missions[0]?.approvals[0]?.id ?? 0;
    const key = { requiringEntityType: 'MissionApproval', requiringEntityId } as const;
    const finished: FormResponse = {
      ...{ ...half, ...key, localId: toLocalId(PRE_SUBMIT, key, half.formId) },
      ...{ completed: true, values: { 1: ['Done'] }, submittedTime: '2099-01-01T00:00:00Z' },
    };
    const documentation = { missionDocumentation: { formResponses: { [PRE_SUBMIT]: [finished] } } };
    await phone.act(updateMultipleServerDocumentation({ [ID]: documentation as unknown as ServerDocumentation }));
    phone.server.calls.length = 0;
    return { ...phone, finished };
  };

  test('is not sent again with other edits, and is submitted as it was finished elsewhere', async () => {
    const { act, server, writes } = await finishElsewhere();
    await act(writeNotes('Mine'), leave);
    expect(writes()).toEqual(['PUT /1001']);
    await act(flySaved);
    const submit = server.calls.find(({ name }) => name.endsWith('submit'));
    expect(submit?.body).toMatchObject({ formResponses: [{ values: { 1: ['Done'] } }] });
  });

  test('stays as it is when documentation comes that was asked for before, by a clock that is ahead', async () => {
    const { act, server, finished } = await finishElsewhere();
    await act(save({ ...finished, values: { 1: ['Better'] }, submittedTime: minute(1) }), leave);
    const late = { missionDocumentation: { formResponses: { [PRE_SUBMIT]: [finished] } } };
    const heldThen = { [ID]: { [PRE_SUBMIT]: [finished] } };
    await act(updateMultipleServerDocumentation({ [ID]: late as unknown as ServerDocumentation }, heldThen), flySaved);
    const submit = server.calls.find(({ name }) => name.endsWith('submit'));
    expect(submit?.body).toMatchObject({ formResponses: [{ values: { 1: ['Better'] } }] });
  });

  test('gives way to a later answer, also from a device whose clock is behind', async () => {
    const { act, answers, finished } = await finishElsewhere();
    await act(save({ ...finished, values: { 1: ['Better'] }, submittedTime: minute(1) }), leave);
    expect(answers.get(ID)).toBe('Better');
  });
});

test.each([
  [ApprovalStatus.DRAFT, ['PUT /9/cancel']],
  [ApprovalStatus.PENDING, []],
])('a new draft that needs no approval and comes back with one that is %s', async (status, cancels) => {
  const { act, server, routes, writes, results } = await start();
  const approval = buildApproval({ id: 9, status });
  server.on(CREATE, (call) => ({ ...routes[CREATE](call), approvals: [approval], latestApproval: approval }));
  await act(leave);
  expect(writes()).toEqual(['POST ', ...cancels]);
  expect(results()).toMatchObject([{ id: ID, dirty: false }]);
});

describe('an area that is saved on the map', () => {
  const marker: MapFeature = { ...point([151, -34]), properties: { type: LocationFeatureType.POINT_OF_INTEREST } };
  const saveArea = updateMissionLocation(null, 80, [initCircle([151, -34], 80), marker], ID, true);

  test('goes at once, and the rest of the location with the next save', async () => {
    const { act, missions, status } = await start();
    await act(leave);
    await act(saveArea);
    expect(missions[0]?.location?.features).toMatchObject([{ properties: { radiusMetres: 80 } }]);
    expect(status().syncing).toBe(false);
    await act(leave);
    expect(missions[0]?.location?.features).toHaveLength(2);
  });

  test('gives way to a saved place that is chosen while the draft is being sent', async () => {
    const { act, server, routes, plan, select } = await start();
    await act(leave);
    server.on(UPDATE, after(6000, routes[UPDATE]), 1);
    await act(writeNotes('Windy'), leave);
    await act(updateBackendExistingLocation('Depot', { longitude: 150, latitude: -33 }, null, 9));
    await pass(4);
    expect(plan().crewNotes).toBe('Windy');
    expect(select(getNewMissionLocation)).toMatchObject({ name: 'Depot', derivedFromId: 9 });
  });

  test('is kept when that fails, and frees the form', async () => {
    const { act, server, missions, status } = await start();
    await act(leave);
    server.on(LOCATION, refusal(500), 1);
    await act(saveArea);
    expect(status().syncing).toBe(false);
    await act(leave);
    expect(missions[0]?.location?.features).toHaveLength(2);
  });

  test.each([
    ['offline', offline],
    ['while the draft is locked', updateSubmittedDraftMissionLockStatus(true)],
  ])('does not go %s', async (_, obstacle) => {
    const { act, writes } = await start();
    await act(leave);
    await act(obstacle, saveArea);
    expect(writes()).toEqual(['POST ']);
  });
});

test('an area that is saved on the map does not reach a mission that flies elsewhere by now', async () => {
  const { act, missions, edit, writes } = await start();
  await act(leave);
  for (const mission of missions) edit(mission, { status: MissionStatus.FLYING });
  await act(updateMissionLocation(null, 80, [initCircle([151, -34], 80)], ID, true));
  expect(writes()).toEqual(['POST ']);
});

describe('leaving', () => {
  test('edits saved during the creation follow it, and the mission opened meanwhile stays selected', async () => {
    const { act, server, routes, missions, results, select } = await start();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    show('missionDetail');
    await act(writeNotes('Second'), leave, selectMission(7));
    expect(missions).toMatchObject([{ crewNotes: 'Second' }]);
    expect(results()).toMatchObject([{ id: ID, dirty: false }]);
    expect(select(getCurrentMissionId)).toBe(7);
  });

  test('the plan is saved before its photos have arrived', async () => {
    const { act, missions, planId, select } = await start();
    const upload = jest.spyOn(fileTransfer, 'upload').mockImplementation(silence);
    const status = StoredAttachmentStatus.REQUIRES_UPLOADING;
    const photo = { entityType: 'Mission', entityId: planId(), name: 'Roof', path: '/roof.jpg', status };
    await act(storeAttachment([photo as StoredAttachment]), leave);
    expect([missions.length, upload.mock.calls.length, select(getMissionResultsIsDraftSyncing)]).toEqual([1, 1, false]);
    upload.mockRestore();
  });

  test('a reply after the logout stores nothing', async () => {
    const { act, server, routes, results } = await start();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(logoutUser());
    expect(results()).toEqual([]);
  });

  test('a locked draft is neither changed nor sent', async () => {
    const { act, writes, plan } = await start();
    await act(leave);
    await act(updateSubmittedDraftMissionLockStatus(true), writeNotes('No'), leave);
    expect(plan().crewNotes).toBeNull();
    expect(writes()).toEqual(['POST ']);
  });

  test('a routing decision keeps the registers of an open plan', async () => {
    const { act, select } = await start();
    await act(
      updateRpaRegisterStatuses([{ entityId: 21, registerStatus: RegisterStatus.SUSPENDED }], 5),
      setRouteBasedOnPermissions(),
    );
    expect(select(getRpaRegisterStatuses)).toHaveLength(1);
  });

  test.each<[string, number, UnknownAction[]]>([
    ['that is new', 1, []],
    ['that is new, without a connection', 0, [offline]],
    ['that was saved before', 1, [leave]],
  ])('a look at the instant mission keeps a plan %s', async (_, sent, actions) => {
    const { act, results, missions, plan } = await start();
    await act(...actions, switchToInstantMission());
    expect(results()).toMatchObject([{ draftDetails: { name: 'Dam survey' } }]);
    expect([missions.length, plan().name]).toEqual([sent, null]);
  });
});

describe('a saved draft on which the office works too', () => {
  const office = (change: Partial<DisplayableMission>) => (phone: Awaited<ReturnType<typeof start>>) => {
    for (const mission of phone.missions) phone.edit(mission, change);
  };
  const byOffice = office({ crewNotes: 'Gate code 4711', craftIds: [22] });
  const refreshed = refreshMissionList();

  /** The form is open, with what it sets by itself. */
  const open = async (options?: Parameters<typeof start>[0]) => {
    const phone = await start(options);
    await phone.act(leave, startLoadingDraftForPlanning(ID));
    openForm(phone.store, false);
    phone.server.calls.length = 0;
    return phone;
  };

  test.each<[string, UnknownAction[]]>([
    ['at once', []],
    ['after a refresh', [refreshed]],
    ['after a lost connection', [offline, online]],
  ])('stays as the office has made it when it is only looked at, and left %s', async (_, actions) => {
    const phone = await open();
    byOffice(phone);
    await phone.act(...actions, leave);
    expect(phone.writes()).toEqual([]);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Gate code 4711', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false }]);
  });

  test('stays so when the crew has taken back its edits before a refresh', async () => {
    const phone = await open();
    const { name, crewNotes } = phone.plan();
    expect(crewNotes).toBeNull();
    await phone.act(renamePlan('Wrong'), writeNotes('Wrong'), renamePlan(name ?? ''), writeNotes(''));
    office({ name: 'Weir', crewNotes: 'Gate code 4711' })(phone);
    await phone.act(refreshed);
    await phone.act(leave);
    expect(phone.writes()).toEqual([]);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 4711' }]);
  });

  test('stays so when the app ends on the form and starts again', async () => {
    const phone = await open();
    byOffice(phone);
    jest.useRealTimers();
    await endApp();
    const again = await startApp(PLANNING_WATCHERS);
    jest.useFakeTimers();
    openForm(again.store, false);
    for (const action of [online, refreshed, leave]) {
      again.dispatch(action);
      await pass(4);
    }
    expect(again.select(getNewMissionDetails)).toMatchObject({ crewNotes: 'Gate code 4711', craftIds: [22] });
    expect(phone.writes()).toEqual([]);
  });

  test.each<[string, UnknownAction[], UnknownAction[]]>([
    ['left', [leave], []],
    ['left without a connection, and synced', [offline, leave], [online, refreshed]],
    ['flown', [flySaved], []],
  ])('takes the edits of the crew beside those of the office when it is %s', async (_, before, after) => {
    const phone = await open();
    await phone.act(renamePlan('Weir'), ...before.slice(0, -1));
    byOffice(phone);
    await phone.act(...before.slice(-1), ...after);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 4711', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { name: 'Weir', craftIds: [22] } }]);
  });

  const inCrew = (personId: number, missionRoleId: number) => ({ personId, missionRoleId });
  test.each<[string, UnknownAction, unknown, object]>([
    [
      'member of the crew',
      updateCrewMember([inCrew(13, 3)], 11),
      { missionCrewDetails: [{ role: { id: 1 }, person: { id: 12 } }] },
      { missionCrew: [inCrew(12, 1), inCrew(13, 3)] },
    ],
    ['RPA', updateAdditionalRpas([23]), { craftIds: [22] }, { craftIds: [22, 23] }],
    ['piece of equipment', updateEquipmentList([8]), { equipment: [{ id: 7 }] }, { equipmentIds: [7, 8] }],
  ])('gets one more %s beside another that the office has changed', async (_, add, change, expected) => {
    const phone = await open();
    await phone.act(add);
    office(change as Partial<DisplayableMission>)(phone);
    await phone.act(leave);
    expect(phone.server.calls.find(({ name }) => name.startsWith('PUT'))?.body).toMatchObject(expected);
  });

  const chooseRpa = updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPA, 23);
  test.each<[string, UnknownAction[], UnknownAction[]]>([
    ['left at once', [], [leave]],
    ['refreshed in the open form', [], [refreshed, leave]],
    ['left without a connection, and synced', [offline, leave], [online, refreshed]],
  ])("has the crew's RPA alone where the office has replaced the same one, %s", async (_, before, after) => {
    const phone = await open();
    await phone.act(chooseRpa, ...before);
    byOffice(phone);
    for (const action of after) await phone.act(action);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Gate code 4711', craftIds: [23] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { craftIds: [23] } }]);
  });

  test("has the crew's RPA beside one that the office has only added", async () => {
    const phone = await open();
    await phone.act(chooseRpa);
    office({ craftIds: [22, 21] })(phone);
    await phone.act(leave);
    expect(phone.missions).toMatchObject([{ craftIds: [23, 22] }]);
  });

  const crewOf = (...crew: [number, number, CoreRole?][]) =>
    ({
      missionCrewDetails: crew.map(([person, id, coreRole]) => ({ role: { id, coreRole }, person: { id: person } })),
    }) as Partial<DisplayableMission>;
  test.each([
    ['replaced', [], []],
    ['replaced, beside an observer whom it has added', [[14, 3]], [inCrew(14, 3)]],
  ] as [string, [number, number][], object[]][])(
    "has one pilot in command, the crew's, where the office has %s",
    async (_, added, stays) => {
      const phone = await start();
      const { PILOT_IN_COMMAND } = CoreRole;
      await phone.act(leave);
      office(crewOf([12, 1, PILOT_IN_COMMAND]))(phone);
      await phone.act(refreshed, startLoadingDraftForPlanning(ID));
      const command = updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPIC, inCrew(11, 1));
      await phone.act(updateCrewMember([], 11), command);
      office(crewOf([13, 1, PILOT_IN_COMMAND], ...added))(phone);
      await phone.act(leave);
      const sent = phone.server.calls.findLast(({ name }) => name.startsWith('PUT'))?.body;
      expect(sent).toMatchObject({ missionCrew: [...stays, inCrew(11, 1)] });
    },
  );

  test('stays so when the reply to the edits of the crew is slower than a refresh', async () => {
    const phone = await open();
    phone.server.on(UPDATE, (call) => after(6000, phone.routes[UPDATE](call) as object)(call), 1);
    phone.dispatch(renamePlan('Weir'));
    phone.dispatch(leave);
    await pass(1);
    byOffice(phone);
    await phone.act(refreshed);
    await pass(8);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { crewNotes: 'Gate code 4711' } }]);
    office({ crewNotes: 'Gate code 1234' })(phone);
    await phone.act(refreshed);
    expect(phone.writes()).toEqual(['PUT /1001']);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 1234', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { crewNotes: 'Gate code 1234' } }]);
  });

  test.each([
    ['flown as it is then', {}, READY_TO_FLY],
    ['not flown at a height that the crew has not seen', { maximumHeight: 60 }, DRAFT],
  ])('changed while an earlier save is on its way, is %s', async (_, change, status) => {
    const phone = await open();
    phone.server.on(UPDATE, (call) => after(6000, phone.routes[UPDATE](call) as object)(call), 1);
    phone.dispatch(renamePlan('Weir'));
    phone.dispatch(leave);
    await pass(1);
    phone.dispatch(flySaved);
    await pass(2);
    byOffice(phone);
    office(change)(phone);
    await pass(10);
    expect(phone.missions).toMatchObject([{ status, crewNotes: 'Gate code 4711', craftIds: [22] }]);
  });

  test('gets a wider area, and keeps the time zone that the office has chosen', async () => {
    const phone = await open();
    office({ timeZone: 'Australia/Perth' })(phone);
    await phone.act(drawArea(70), leave);
    const [wider] = drawArea(70).payload.featureCollection ?? [];
    expect(phone.missions).toMatchObject([
      { timeZone: 'Australia/Perth', location: { features: [{ geometry: wider?.geometry }] } },
    ]);
  });

  test.each([
    ['at once', []],
    ['after a refresh', [refreshed]],
  ])('gets the radius of the crew where the office has moved it to, left %s', async (_, actions) => {
    const phone = await open();
    changeFlightRadius(phone.store, 200);
    const circle = (radius: number) =>
      createFlightAreaLocationFeature([151.2, -34.1], radius, 'Weir') as LocationFeature;
    office({ location: { ...buildMission().location, features: [circle(50)] } as MissionLocation })(phone);
    await phone.act(...actions, leave);
    expect(phone.missions[0]?.location?.features).toMatchObject([{ geometry: circle(200).geometry }]);
  });

  test('takes back an edit whose reply was lost', async () => {
    const phone = await open();
    phone.server.on(UPDATE, takeAndLose(phone.routes[UPDATE]), 1);
    await phone.act(writeNotes('Wrong'), leave);
    await phone.act(writeNotes(''), leave);
    expect(phone.missions).toMatchObject([{ crewNotes: '' }]);
  });

  test('gets what the form has filled in only with Fly', async () => {
    const phone = await start();
    await phone.act(leave);
    office({ missionCrewDetails: [], missionType: null, maximumHeight: null })(phone);
    await phone.act(refreshed, startLoadingDraftForPlanning(ID));
    openForm(phone.store, false);
    expect(phone.plan().missionCrew).toHaveLength(1);
    phone.server.calls.length = 0;
    await phone.act(leave);
    expect(phone.writes()).toEqual([]);
    await phone.act(flySaved);
    expect(phone.server.calls.find(({ name }) => name.startsWith('PUT'))?.body).toMatchObject({
      missionCrew: [{ personId: 11 }],
    });
    expect(phone.missions).toMatchObject([{ status: READY_TO_FLY }]);
  });

  test('is flown as the office has filled it in since the form did', async () => {
    const phone = await start();
    await phone.act(leave);
    office({ location: null })(phone);
    await phone.act(refreshed, startLoadingDraftForPlanning(ID));
    phone.dispatch(byForm(drawArea(70)));
    await phone.act(leave);
    expect(phone.writes()).toEqual(['POST ']);
    const location = buildMission().location;
    office({ location })(phone);
    await phone.act(flySaved);
    expect([phone.missions[0]?.status, alert.mock.lastCall?.[0]]).toEqual([DRAFT, 'The Mission Has Changed']);
    await phone.act(flySaved);
    expect(phone.missions).toMatchObject([{ status: READY_TO_FLY, location }]);
  });

  describe('and that another phone submits', () => {
    type Phone = Awaited<ReturnType<typeof start>>;
    const decide = (phone: Phone, status: ApprovalStatus) =>
      office({ latestApproval: buildApproval({ status }) })(phone);
    const submit = (phone: Phone) => decide(phone, ApprovalStatus.PENDING);
    const answer = buildFormResponse({ step: PRE_SUBMIT, needsSync: true });
    const saveForm = completePlanningDocumentation(ID, DRAFT, null, PRE_SUBMIT, [answer], true);
    const moveArea = updateMissionLocation(null, 80, [initCircle([151, -34], 80)], ID, true);
    const saveInPlace = ({ plan, select }: Phone) =>
      saveDraftToMissionResult(plan(), select(getNewMissionLocation), undefined, undefined, false, true);
    const reopen = async ({ act, store, select }: Phone) => {
      await act(selectMission(ID), startLoadingDraftForPlanning(ID));
      openForm(store, false);
      return select(getCurrentDraftLockStatus);
    };

    test.each([
      ['left', [], leave, 'Changes Not Sent'],
      ['left without a connection', [offline, leave], online, 'Changes Not Sent'],
      ['submitted here too', [], flySaved, 'The Mission Has Changed'],
      ['given a planning form', [], saveForm, 'Changes Not Sent'],
      ['moved on the map', [], moveArea, 'Changes Not Sent'],
    ])('gets no edits before the user has saved them knowing that, when it is %s', async (_, before, next, title) => {
      const phone = await open();
      await phone.act(writeNotes('Mine'), ...before);
      submit(phone);
      await phone.act(next);
      for (const _again of [1, 2]) await phone.act(refreshed);
      expect(phone.writes()).toEqual([]);
      expect(alert.mock.calls).toEqual([[title, expect.any(String)]]);
      await phone.act(leave);
      expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
    });

    test('opens unlocked with the edits that wait, and locked once they are sent', async () => {
      const phone = await open();
      await phone.act(writeNotes('Mine'));
      submit(phone);
      await phone.act(leave);
      expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
      await phone.act(leave);
      expect([await reopen(phone), phone.missions[0]?.crewNotes]).toEqual([true, 'Mine']);
    });

    test('shows under review what its approvers see, and the edits again after a rejection', async () => {
      const phone = await open();
      await phone.act(writeNotes('Mine'));
      submit(phone);
      await phone.act(leave);
      decide(phone, ApprovalStatus.BEING_REVIEWED);
      await phone.act(refreshed);
      expect([await reopen(phone), phone.plan().crewNotes]).toEqual([true, null]);
      await phone.act(refreshed, leave);
      expect(phone.plan().crewNotes).toBeNull();
      decide(phone, ApprovalStatus.REJECTED);
      await phone.act(refreshed);
      expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
      // Who has only looked at them sends nothing.
      await phone.act(switchToInstantMission());
      expect(phone.writes()).toEqual([]);
    });

    test.each<[string, UnknownAction | typeof saveInPlace]>([
      ['left', leave],
      ['submitted here too', flySaved],
      ['given another workflow', updateDraftMissionWorkflow(false, ID, APPROVED_WORKFLOW)],
      ['given a planning form', saveForm],
      ['moved on the map', moveArea],
      ['saved in place', saveInPlace],
    ])('gets no edits while the open plan is known to be under review, when it is %s', async (_, next) => {
      const phone = await open();
      await phone.act(writeNotes('Mine'));
      decide(phone, ApprovalStatus.BEING_REVIEWED);
      await phone.act(refreshed);
      await phone.act(typeof next === 'function' ? next(phone) : next);
      await phone.act(refreshed);
      expect(phone.writes()).toEqual([]);
      expect(alert.mock.calls).toEqual([['Changes Not Sent', expect.stringContaining('after the review')]]);
      decide(phone, ApprovalStatus.REJECTED);
      await phone.act(refreshed);
      await phone.act(leave);
      expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
    });

    test('gets the edits of a user who has unlocked it, also when they were saved without a connection', async () => {
      const phone = await open();
      submit(phone);
      await phone.act(refreshed);
      expect(await reopen(phone)).toBe(true);
      const unlock = updateSubmittedDraftMissionLockStatus(false);
      await phone.act(offline, unlock, writeNotes('Mine'), leave);
      await phone.act(online, refreshed);
      expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
      expect(alert).not.toHaveBeenCalled();
    });

    test('keeps the edits of a user who has unlocked it and turns to an instant mission, and does not send them', async () => {
      const phone = await open();
      submit(phone);
      await phone.act(refreshed);
      await reopen(phone);
      await phone.act(updateSubmittedDraftMissionLockStatus(false), writeNotes('Mine'), switchToInstantMission());
      await phone.act(refreshed);
      expect(phone.writes()).toEqual([]);
      expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
    });

    test('gets no edits of a user who has unlocked it and does not know yet that it is being reviewed', async () => {
      const phone = await open();
      submit(phone);
      await phone.act(refreshed, updateSubmittedDraftMissionLockStatus(false), writeNotes('Mine'));
      decide(phone, ApprovalStatus.BEING_REVIEWED);
      await phone.act(leave);
      expect(phone.writes()).toEqual([]);
      expect(alert.mock.calls).toEqual([['Changes Not Sent', expect.stringContaining('after the review')]]);
    });

    test.each([
      ['left', leave],
      ['submitted here too', flySaved],
    ])('while edits are on their way gets no later ones, when it is %s', async (_, next) => {
      const phone = await open();
      phone.server.on(UPDATE, after(6000, phone.routes[UPDATE]), 1);
      phone.dispatch(writeNotes('First'));
      phone.dispatch(leave);
      await pass(1);
      await phone.act(writeNotes('Second'), next);
      submit(phone);
      await pass(8);
      await phone.act(refreshed);
      expect(phone.missions).toMatchObject([{ crewNotes: 'First' }]);
      expect(phone.results()).toMatchObject([{ dirty: true, draftDetails: { crewNotes: 'Second' } }]);
    });
  });

  describe('and whose planning ends elsewhere', () => {
    const end = (status: MissionStatus) => office({ status, readyTime: minute(9) });
    const saveForm = savePlanningForm(ID, 'yes');
    const READ_FIRST = [refreshed, leave];

    test.each<[string, MissionStatus, UnknownAction[], UnknownAction[]]>([
      ['made ready', READY_TO_FLY, [], [leave]],
      ['made ready, as a refresh has told', READY_TO_FLY, [], READ_FIRST],
      ['made ready while this phone had no connection', READY_TO_FLY, [offline, leave], [online]],
      ['begun', MissionStatus.FLYING, [], [leave]],
      ['cancelled', MissionStatus.CANCELLED, [], READ_FIRST],
      ['deleted', MissionStatus.DELETED, [], [leave]],
    ])('asks once what becomes of the edits, and sends none: %s', async (_, status, before, after) => {
      const phone = await open();
      await phone.act(writeNotes('Mine'), saveForm, ...before);
      phone.server.calls.length = 0;
      end(status)(phone);
      alert.mockResolvedValue('Save');
      for (const action of after) await phone.act(action);
      show('home');
      for (const _again of [1, 2]) await phone.act(refreshed);
      expect(alert.mock.calls).toEqual([
        ['Changes Not Sent', expect.stringContaining('Dam survey'), expect.anything()],
      ]);
      expect(phone.writes()).toEqual(['POST ', 'PUT /1002/documentation']);
      expect(phone.missions).toMatchObject([
        { status, crewNotes: null },
        { status: DRAFT, crewNotes: 'Mine' },
      ]);
      expect(phone.answers.get(ID + 1)).toBe('yes');
    });

    test('leaves a message that waits with its mission', async () => {
      const phone = await open();
      phone.server.on('GET /mobileapi/user/missions/*/discussions', []);
      phone.server.on('POST /mobileapi/user/missions/*/discussions', refusal(500));
      const message = sendMissionMessage(ID, 'Is it safe?', minute(8), MissionMessageType.UPLOADING, buildPerson());
      await phone.act(message, writeNotes('Mine'));
      end(READY_TO_FLY)(phone);
      alert.mockResolvedValue('Save');
      await phone.act(leave);
      show('home');
      await phone.act(refreshed);
      expect(phone.missions).toHaveLength(2);
      expect(uniq(phone.server.asked('POST /mobileapi/user/missions/'))).toEqual([
        `POST /mobileapi/user/missions/${ID}/discussions`,
      ]);
    });

    test.each<[string, string, object, UnknownAction]>([
      ['a deletion that was refused', DELETE, refusal(400), removeDraftMission(true, ID, null)],
      ['a deletion that did not arrive', DELETE, lostReply, removeDraftMission(true, ID, null)],
      ['a start that was refused', READY, refusal(400), flySaved],
    ])('asks about what was edited after %s', async (_, route, answer, action) => {
      const phone = await open();
      phone.server.on(route, answer, 1);
      await phone.act(action);
      alert.mockClear();
      end(READY_TO_FLY)(phone);
      alert.mockResolvedValue('Save');
      await phone.act(writeNotes('Mine'), leave);
      expect(alert).toHaveBeenCalledTimes(1);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
    });

    test('asks nothing where its own start has made it ready, also after a deletion that was refused', async () => {
      const phone = await open();
      phone.server.on(READY, takeAndLose(phone.routes[READY]), 1);
      phone.server.on(DELETE, refusal(409), 1);
      await phone.act(flySaved);
      await phone.act(removeDraftMission(true, ID, null));
      alert.mockClear();
      await phone.act(offline, writeNotes('Mine'), leave);
      await phone.act(online);
      show('home');
      await phone.act(refreshed);
      expect(alert).not.toHaveBeenCalled();
      expect(phone.missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Mine' }]);
    });

    test('asks about what was edited while the rest was on its way', async () => {
      const phone = await open();
      const storeSlowly = (call: ServerCall) => {
        end(READY_TO_FLY)(phone);
        return after(5000, phone.routes[LOCATION](call) as object)(call);
      };
      phone.server.on(LOCATION, storeSlowly, 1);
      phone.dispatch(drawArea(70));
      phone.dispatch(leave);
      await pass(1);
      alert.mockResolvedValue('Save');
      await phone.act(writeNotes('Mine'), leave);
      show('home');
      await pass(4);
      expect(alert).toHaveBeenCalledTimes(1);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
    });

    test('gets them beside those of the office once that plans it again', async () => {
      const phone = await open();
      await phone.act(offline, writeNotes('Mine'), saveForm, leave);
      end(READY_TO_FLY)(phone);
      await phone.act(online, refreshed);
      office({ status: DRAFT, name: 'Weir' })(phone);
      for (const _again of [1, 2]) await phone.act(refreshed);
      await phone.act(leave);
      expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Mine' }]);
      expect(phone.answers.get(ID)).toBe('yes');
    });

    test('asks as soon as Back has brought the news, and sends the new mission', async () => {
      const phone = await open();
      end(READY_TO_FLY)(phone);
      alert.mockResolvedValue('Save');
      await phone.act(writeNotes('Mine'), leave);
      expect(alert).toHaveBeenCalledTimes(1);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
    });

    test('asks once about saved edits and those that follow in the open plan', async () => {
      const phone = await open();
      await phone.act(offline, renamePlan('Weir'), leave, startLoadingDraftForPlanning(ID));
      end(READY_TO_FLY)(phone);
      alert.mockResolvedValue('Save');
      await phone.act(online, refreshed);
      await phone.act(writeNotes('Mine'));
      await phone.act(leave);
      show('home');
      await phone.act(refreshed);
      expect(alert).toHaveBeenCalledTimes(1);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { name: 'Weir', crewNotes: 'Mine' }]);
    });

    test('asks at Fly, where a clone takes the edits and the answers along', async () => {
      const phone = await open();
      await phone.act(writeNotes('Mine'), saveForm);
      end(READY_TO_FLY)(phone);
      alert.mockResolvedValue('Clone');
      await phone.act(flySaved);
      await phone.act(leave);
      show('home');
      await phone.act(refreshed);
      expect(alert.mock.calls.map(([title]) => title)).toEqual(['Mission Status Changed']);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
      expect(phone.answers.get(ID + 1)).toBe('yes');
    });

    test('loses nothing that is written in a plan that stays open', async () => {
      const phone = await open();
      end(READY_TO_FLY)(phone);
      await phone.act(refreshed);
      phone.server.calls.length = 0;
      await phone.act(writeNotes('Mine'), saveForm);
      await phone.act(refreshed);
      alert.mockResolvedValue('Save');
      await phone.act(leave);
      show('home');
      await phone.act(refreshed);
      expect(alert).toHaveBeenCalledTimes(1);
      expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
      expect([phone.answers.get(ID), phone.answers.get(ID + 1)]).toEqual([undefined, 'yes']);
      expect(phone.writes().join()).not.toContain('PUT /1001');
    });
  });

  test('keeps its edits when the crew turns to an instant mission', async () => {
    const phone = await open();
    await phone.act(writeNotes('Mine'), switchToInstantMission());
    expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
  });

  test('keeps its edits when the organisation is withdrawn beneath the open form', async () => {
    const phone = await open();
    phone.server.on('GET /mobileapi/user/organisations', [buildOrganisation({ id: 6 })]);
    await phone.act(writeNotes('Mine'), refreshMissions());
    expect(phone.plan().missionId).toBeNull();
    expect(phone.results()).toMatchObject([{ draftDetails: { crewNotes: 'Mine' } }]);
  });

  test.each(['here', 'elsewhere'])(
    'is cloned with the NOTAMs that were added %s, and flown with them',
    async (place) => {
      const phone = await start({ isOfflineReady: true });
      await phone.act(leave);
      const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
      const notams = [{ ...notam, completeMessage: 'CRANE' }] as MissionNotam[];
      if (place === 'elsewhere') office({ notams })(phone);
      await phone.act(place === 'here' ? replaceMissionNotams(ID, notams) : refreshed);
      await phone.act(cloneMission(ID));
      expect(phone.plan()).toMatchObject({ missionId: expect.any(String), notams: [notam] });

      await phone.act(offline, fly);
      expect(phone.select(getMissionList).at(-1)).toMatchObject({ status: READY_TO_FLY, notams });
    },
  );
});

describe('deleting', () => {
  test('is finished by the next start when the app ended between two files', async () => {
    const { act, plan, planId } = await start();
    await act(offline, leave, ...noteMaintenance(planId(), 'worn'));
    const deletedId = planId();
    await app.flush();
    const { write } = stateFiles;
    const writes = jest
      .spyOn(stateFiles, 'write')
      .mockImplementation(async (name, text) => (name === 'MissionResultsReducer' ? write(name, text) : undefined));
    await act(removeDraftMission(true, null, plan().unsavedMissionId));
    await endApp();
    writes.mockRestore();
    const { select } = await startApp(PLANNING_WATCHERS);
    expect(toPlanId(select(getNewMissionDetails))).not.toBe(deletedId);
    expect(select(getUnsyncedData)).toBeFalsy();
  });

  test('a draft whose creation is under way is deleted on the server too', async () => {
    const { act, server, routes, missions, results, plan } = await start();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(removeDraftMission(true, null, plan().unsavedMissionId));
    expect(missions).toMatchObject([{ status: MissionStatus.DELETED }]);
    expect(results()).toEqual([]);
  });

  test('only a 204 counts', async () => {
    const { act, server, results } = await start();
    await act(leave);
    server.on(DELETE, {});
    await act(removeDraftMission(true, ID, null));
    expect(alert.mock.calls[0]?.[0]).toBe('Unable to Delete the Draft');
    expect(results()).toHaveLength(1);
  });

  test('an open plan with unsent edits outlives its deletion by the office', async () => {
    const { act, missions, edit, select, plan, planId } = await start();
    await act(leave);
    await act(writeNotes('Mine'), savePlanningForm(planId(), 'yes'));
    for (const mission of missions) edit(mission, { status: MissionStatus.DELETED });
    await act(refreshMissionList());
    expect(select(getHasMissingMission)).toBe(true);
    expect(plan().crewNotes).toBe('Mine');
  });
});

test.each([false, true])(
  "a draft that is opened again keeps its time zone, not the device's or its area's (posted: %s)",
  async (isPosted) => {
    const { act, plan, planId, results } = await start();
    await act(checkDeviceConnection(isPosted), updateTimezone('Pacific/Chatham'), leave);
    await act(startLoadingDraftForPlanning(planId(), plan().unsavedMissionId));
    expect(navigation.navigate).toHaveBeenCalledWith('planMission');
    await act(updateTimezone('Australia/Sydney'), leave);
    expect(results()).toMatchObject([{ draftDetails: { timeZone: 'Pacific/Chatham' } }]);
  },
);

test('a chosen time zone outlasts checks, a refresh, a restart and an edit by the office, until the area is another', async () => {
  const { act, missions, edit } = await start();
  const check = updateTimezone('Australia/Sydney');
  await act(check, updateGeneralMissionDetails(PlanMissionTitles.TITLE_TIME_ZONE, 'UTC'), check);
  await act(createNewMission(false, PLAIN_WORKFLOW));
  for (const mission of missions) edit(mission, { emergencyContacts: 'Eve' });
  await act(refreshMissionList(), check, writeNotes('Windy'), leave);
  expect(missions).toMatchObject([{ timeZone: 'UTC', emergencyContacts: 'Eve', crewNotes: 'Windy' }]);

  jest.useRealTimers();
  await endApp();
  const phone = await startApp(PLANNING_WATCHERS);
  jest.useFakeTimers();
  phone.dispatch(check);
  expect(phone.select(getNewMissionDetails)).toMatchObject({ missionId: ID, timeZone: 'UTC' });
  const move = updateMissionLocation({ longitude: 150, latitude: -34 }, 50, [initCircle([150, -34], 50)]);
  for (const action of [online, move, check, leave]) phone.dispatch(action);
  await pass(4);
  expect(missions).toMatchObject([{ timeZone: 'Australia/Sydney' }]);
});

test('a clone is opened under its own id and is not sent before it is saved', async () => {
  const { act, plan, results, missions, select } = await start();
  await act(leave);
  await act(cloneMission(ID));
  await act(refreshMissionList());
  expect(plan()).toMatchObject({ name: 'Dam survey', missionId: expect.any(String) });
  expect(select(getCurrentMissionId)).toBe(plan().missionId);
  expect(results()).toHaveLength(2);
  expect(missions).toHaveLength(1);
});

describe('a clone of a mission that the office has changed since it was made ready', () => {
  const clone = async (change: (mission: DisplayableMission) => Partial<DisplayableMission>) => {
    const phone = await start();
    await phone.act(fly);
    show('home');
    for (const mission of phone.missions) phone.edit(mission, change(mission));
    await phone.act(refreshMissionList());
    await phone.act(cloneMission(ID));
    return phone;
  };

  test('shows the area that the server will copy, and the present details', async () => {
    const features = compact([createFlightAreaLocationFeature([150, -33], 200)]);
    const { plan, select } = await clone(({ location }) => ({
      maximumHeight: 60,
      location: location && { ...location, features },
    }));
    expect(plan()).toMatchObject({ missionId: expect.any(String), maximumHeight: 60 });
    expect(select(getLocationFeatures)).toEqual(features);
  });

  test('leaves out another pilot in command, whose place the user takes', async () => {
    const { plan } = await clone(({ missionCrewDetails }) => ({
      missionCrewDetails: missionCrewDetails.flatMap(({ role, person }) => [
        { role, person: { ...person, id: 12 } },
        { role: { id: 3 }, person },
        { role: { id: 3 }, person: { ...person, id: 13 } },
      ]),
    }));
    expect(plan().missionCrew.map(({ personId }) => personId)).toEqual([11, 13]);
  });
});

test('a clone of a ready mission keeps the additional authorities of its plan', async () => {
  const { act, edit, missions, plan } = await start();
  await act(leave);
  show('home');
  const additionalAuthorities = [{ id: 81 }] as DisplayableMission['additionalAuthorities'];
  for (const change of [{ additionalAuthorities }, { status: READY_TO_FLY }]) {
    for (const mission of missions) edit(mission, change);
    await act(refreshMissionList());
  }
  await act(cloneMission(ID));
  expect(plan()).toMatchObject({ missionId: expect.any(String), additionalAuthorityIds: [81] });
});

test('a clone of a clone that was moved and started without a connection has its place', async () => {
  const { act, results, server } = await start({ isOfflineReady: true });
  await act(leave);
  await act(cloneMission(ID));
  await act(drawArea(70), offline, fly);
  show('home');
  await act(cloneMission(results().at(-1)?.id as string));
  await act(leave, online);
  const body = server.calls.findLast(({ name }) => name === 'POST /mobileapi/user/missionPlanning')?.body;
  expect(body).toMatchObject({ mission: { locationId: null }, location: { features: [expect.anything()] } });
});

test('a clone takes the edits of its source that the server has not seen', async () => {
  const { act, plan } = await start();
  await act(leave);
  await act(offline, writeNotes('Gate code 12'), leave);
  await act(cloneMission(ID));
  expect(plan()).toMatchObject({ missionId: expect.any(String), crewNotes: 'Gate code 12' });
});

test('a failed download keeps the workflows of the last one', async () => {
  const { act, server, select } = await start();
  const download = async () => {
    await act(prepareSelectedOrgOfflineModeData(5));
    return select(getCurrentOrgOfflineMissionPlanningDetails);
  };
  expect(await download()).toMatchObject({ status: 'failed' });
  server.on('GET /mobileapi/user/missionPlanning/workflows', [{ workflowId: 100 }], 1);
  expect(await download()).toMatchObject({ status: 'synced' });
  expect(await download()).toMatchObject({ status: 'last_synced', workflowDocumentations: [{ workflowId: 100 }] });
});
