import { delay } from 'es-toolkit';
import { getRequestHeaders } from '@/api/headers';
import {
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION as CLOSED,
  BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION as NO_ACCESS,
} from '@/core/constants/missions';
import { setAccessToken } from '@/core/tokens';
import { checkDeviceConnection } from '@/features/device/actions';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { logoutUser } from '@/features/login/actions';
import { declareUnserviceable } from '@/features/maintenance/rules/signoff';
import { Serviceability } from '@/features/maintenance/types';
import {
  completeFlightDocumentation,
  endSortie,
  startSortie,
  updateSortieDetails,
} from '@/features/missionDetails/actions/flights';
import { insertMission } from '@/features/missions/actions/copies';
import { refreshMissionList, retrySyncMission, updateMissions } from '@/features/missions/actions/list';
import {
  completeMission,
  onPostMissionDocumentation,
  startMission,
  storeMission,
  updateRpaServiceabilitySignoff,
} from '@/features/missions/actions/run';
import {
  postMissionData,
  registerMissionPrimaryDevice,
  writeBackFormResponses,
} from '@/features/missions/actions/sync';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { TAKEOVER_STEP } from '@/features/missions/rules/primaryDevice';
import { getMissionList } from '@/features/missions/selectors/list';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getMissionResultById } from '@/features/missions/selectors/results';
import {
  type DisplayableMission,
  initialMissionResultsState,
  MissionOutcome,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
  MissionType,
} from '@/features/missions/types';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { DurationSource, SortieStatus } from '@/features/sortie/types';
import { alerts } from '@/platform/alerts';
import { localNotifications } from '@/platform/localNotifications';
import { stateFiles } from '@/platform/stateFiles';
import { getAsyncState, getMissionResultsState } from '@/store/rootState';
import {
  buildApproval,
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildPerson,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { buildServerDocumentation } from '@/testing/buildForms';
import { after, lostReply, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { readyToFlyInstantly } from '@/testing/instantPhone';
import { COMPLETE, DEVICE_ROLE, FLYING, MISSION, missionRoutes, takeAndLose } from '@/testing/missionRoutes';
import { pass, settle } from '@/testing/pass';
import { DOCUMENTATION } from '@/testing/replay/backups';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn, startApp } from '@/testing/startApp';
import { toPostingCopy } from '../../rules/postingCopy';
import { toFlyingCommand } from '../../rules/uploadCommands';
import { missionSyncRoot } from '../root';

type Slices = Partial<ReturnType<typeof readyToFlyInstantly>>;

/** Ada flies a mission with one flight, which the server does not know yet. */
const fly = async (
  result: Partial<MissionResult> = {},
  mission: Partial<DisplayableMission> = {},
  slices: Slices = {},
) => {
  const status = MissionStatus.FLYING;
  const platform = createMissionServer(buildMission({ status, devices: [buildDeviceEntry()], ...mission }));
  const routes = missionRoutes(platform);
  const server = startFakeServer(routes);
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    ...slices,
    MissionListReducer: {
      ...signedIn.MissionListReducer,
      ...slices.MissionListReducer,
      missionList: [platform.fetch()],
    },
    MissionResultsReducer: {
      missionResults: [
        buildMissionResult({
          status,
          dirty: true,
          sorties: [buildSortie({ unsavedId: 'a', notes: 'Windy', dirty: true })],
          localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED' },
          ...result,
        }),
      ],
    },
  });
  await getRequestHeaders();
  jest.useFakeTimers();
  return { platform, routes, server, ...phone, held: () => phone.select((state) => getMissionResultById(state, 1)) };
};

const nextStep = () => onPostMissionDocumentation(1);
const end = (status: MissionStatus) =>
  completeMission(1, status, MissionOutcome.COMPLETED, WorkflowStep.WFS_POST_MISSION, [], minute(50));
const put = (path: string) => `PUT /mobileapi/user/missions/1/${path}`;

afterEach(() => {
  jest.useRealTimers();
});

test('a mission that is completed during a slow upload completes on the server, with the form filled meanwhile', async () => {
  const { platform, routes, server, dispatch, select, held } = await fly();
  server.on(FLYING, after(20000, routes[FLYING]), 1);
  dispatch(nextStep());
  await pass(2);
  const { WFS_POST_FLIGHT } = WorkflowStep;
  for (const value of ['first', 'second']) {
    const answer = buildFormResponse({ step: WFS_POST_FLIGHT, values: { 1: [value] }, needsSync: true });
    dispatch(storeMission(1, MissionStatus.DONE_FLYING, undefined, WFS_POST_FLIGHT, [answer]));
  }
  dispatch(end(MissionStatus.COMPLETED));
  await pass(20);
  expect(server.asked('PUT')).toEqual([put('flying'), put('complete')]);
  expect(platform.mission).toMatchObject({ status: MissionStatus.COMPLETED, sorties: [{ notes: 'Windy' }] });
  expect(platform.answers.get('mission 61')).toBe('second');
  expect(held()).toMatchObject({ status: MissionStatus.COMPLETED, dirty: false });
  expect(select(getHasPendingUploads)).toBe(false);
});

test('a step causes one fetch and one post', async () => {
  const { server, dispatch } = await fly();
  dispatch(nextStep());
  await pass(1);
  expect(server.asked()).toEqual(['GET /mobileapi/user/missions/1', put('flying')]);
});

test.each([
  ['progress', FLYING, nextStep(), { status: MissionStatus.DONE_FLYING }],
  ['end', COMPLETE, end(MissionStatus.COMPLETED), { outcome: MissionOutcome.COMPLETED, actualEndTime: minute(50) }],
])('the logbook reaches the server whole with the mission’s %s', async (_, route, action, expected) => {
  const logged = {
    ...{ number: 1, status: SortieStatus.ABORTED, startTime: minute(10), endTime: minute(25) },
    ...{ pilotId: 12, craftId: 22, batterySetId: 42, equipmentIds: [5], notes: 'Windy' },
    ...{ manualStartTime: minute(11), manualDuration: 600, durationSource: DurationSource.MANUAL },
  };
  const { server, routes, dispatch } = await fly({
    actualStartTime: minute(5),
    sorties: [buildSortie({ ...logged, unsavedId: 'a', dirty: true })],
  });
  const receive = jest.fn(routes[route as typeof FLYING]);
  server.on(route, receive);
  dispatch(action);
  await pass(2);
  expect(receive.mock.calls.map(([{ body }]) => body)).toMatchObject([
    { actualStartTime: minute(5), sorties: [logged], ...expected },
  ]);
});

test('a mission that another device flies is not uploaded until this one takes it over', async () => {
  const { platform, server, dispatch, held } = await fly(
    {},
    { devices: [buildDeviceEntry({ deviceIdentifier: 'b' })] },
  );
  dispatch(nextStep());
  await pass(1);
  expect(server.asked('PUT')).toEqual([]);
  expect(held()).toMatchObject({ missionStep: TAKEOVER_STEP, localPrimaryDeviceInfo: null, dirty: true });
  dispatch(registerMissionPrimaryDevice(1));
  await pass(1);
  expect(server.asked('PUT')).toEqual([put('deviceRole'), put('flying')]);
  expect(held()).toMatchObject({ localPrimaryDeviceInfo: { status: 'SYNCED' }, dirty: false });
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Windy' }]);
});

const elsewhere = [buildDeviceEntry({ deviceIdentifier: 'b' })];

test.each([
  ['the mission has changed since', { devices: [buildDeviceEntry()], modificationTime: minute(1) }],
  ['only the role has been taken since', { devices: [] }],
])('the newest copy tells who flies the mission, even if an older one arrives later: %s', async (_, older) => {
  const { platform, server, dispatch } = await fly({}, { devices: elsewhere, modificationTime: minute(9) });
  server.on(MISSION, { ...platform.fetch(), ...older });
  dispatch(postMissionData(1));
  await pass(1);
  expect(server.asked('PUT')).toEqual([]);
});

test('a mission that was planned offline here is not posted either while another device flies it', async () => {
  const offlineCandidateDetails = { missionId: 1, organisationId: 5 } as MissionResult['offlineCandidateDetails'];
  const sorties = [buildServerSortie({ id: 10, notes: 'Theirs' })];
  const { platform, server, dispatch } = await fly({ offlineCandidateDetails }, { devices: elsewhere, sorties });
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(server.asked('PUT')).toEqual([]);
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Theirs' }]);
});

test.each([
  { type: MissionType.STANDARD, claims: 1 },
  { type: MissionType.INSTANT_MISSION, claims: 0 },
])(
  'an answer to a mission that others have completed claims it, unless the claim would mean a flight ($type)',
  async ({ type, claims }) => {
    const completed = { status: MissionStatus.COMPLETED, actualEndTime: minute(5), devices: elsewhere };
    const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: true })] };
    const { server, dispatch } = await fly(
      { formResponses, sorties: [], localPrimaryDeviceInfo: undefined },
      { type, ...completed },
    );
    dispatch(postMissionData(1));
    await pass(5);
    expect(server.asked('PUT')).not.toEqual([]);
    expect(server.asked('deviceRole')).toHaveLength(claims);
  },
);

test('a flight that another device cannot know of is landed here before the takeover is asked for', async () => {
  const missionStep = { missionMainStep: MissionMainStep.IN_FLIGHT, missionSubStep: MissionSubStep.END_FLIGHT };
  const flight = buildSortie({ unsavedId: 'a', status: SortieStatus.STARTED, takeOff: 'unsent', dirty: true });
  const { dispatch, held } = await fly({ missionStep, sorties: [flight] }, { devices: elsewhere });
  dispatch(postMissionData(1));
  await pass(1);
  expect(held()).toMatchObject({ missionStep, localPrimaryDeviceInfo: null });
  dispatch(endSortie(1, flight, minute(50)));
  await pass(1);
  expect(held()?.missionStep).toEqual(TAKEOVER_STEP);
});

test('a takeover whose claim failed goes through with the next step', async () => {
  const claim = { ...buildDeviceEntry({ startTime: minute(5) }), status: 'REQUIRE_UPDATE' as const };
  const { server, dispatch, held } = await fly({ localPrimaryDeviceInfo: claim }, { devices: elsewhere });
  server.on(DEVICE_ROLE, refusal(500), 1);
  dispatch(nextStep());
  await pass(1);
  expect(server.asked('PUT')).toEqual([put('deviceRole')]);
  expect(held()).toMatchObject({ localPrimaryDeviceInfo: claim, dirty: true });
  dispatch(postMissionData(1));
  await pass(1);
  expect(server.asked('PUT').slice(1)).toEqual([put('deviceRole'), put('flying')]);
  expect(held()).toMatchObject({ localPrimaryDeviceInfo: { status: 'SYNCED' }, dirty: false });
});

test('a flight that the office adds while the role is being claimed is in the post', async () => {
  const claim = { ...buildDeviceEntry({ startTime: minute(5) }), status: 'REQUIRE_UPDATE' as const };
  const { platform, routes, server, dispatch } = await fly({ localPrimaryDeviceInfo: claim }, { devices: elsewhere });
  server.on(DEVICE_ROLE, after(5000, routes[DEVICE_ROLE]));
  dispatch(postMissionData(1));
  await pass(2);
  platform.edit({ sorties: [buildServerSortie({ id: 10, notes: 'Office' })] });
  await pass(5);
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Office' }, { notes: 'Windy' }]);
});

test('an answer that another device gives while the role is being claimed is replaced only if the crew chooses so', async () => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('Theirs');
  const answer = (value: string, needsSync: boolean) => ({
    [WorkflowStep.WFS_PRE_MISSION]: [
      buildFormResponse({ values: { 1: [value] }, submittedTime: minute(6), needsSync }),
    ],
  });
  const claim = { ...buildDeviceEntry({ startTime: minute(5) }), status: 'REQUIRE_UPDATE' as const };
  const { platform, routes, server, dispatch } = await fly(
    { localPrimaryDeviceInfo: claim, formResponses: answer('mine', true) },
    { devices: elsewhere },
  );
  const documentation = { formResponses: {} };
  server.on(DOCUMENTATION, () => ({ missionId: 1, missionDocumentation: documentation }));
  server.on(DEVICE_ROLE, after(5000, routes[DEVICE_ROLE]));
  dispatch(postMissionData(1));
  await pass(2);
  documentation.formResponses = answer('theirs', false);
  platform.edit({});
  await pass(10);
  expect(show).toHaveBeenCalledTimes(1);
  expect(server.asked('flying')).toHaveLength(1);
  expect(platform.answers.size).toBe(0);
});

test.each([
  { choice: 'Theirs', saved: 3, sent: [undefined, undefined] },
  { choice: 'Mine', saved: 3, sent: ['mine', 'mine'] },
  { choice: 'Theirs', saved: 6, sent: [undefined, undefined] },
])('what others have answered is replaced only if the crew chooses so ($choice, $saved)', async (given) => {
  const { choice, saved, sent } = given;
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue(choice);
  const answer = (value: string, submittedTime: string, needsSync: boolean) => ({
    [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ values: { 1: [value] }, submittedTime, needsSync })],
  });
  const flown = { id: 10, status: SortieStatus.COMPLETED, startTime: minute(1), endTime: minute(2) };
  const [mine, theirs] = [answer('mine', minute(saved), true), answer('theirs', minute(4), false)];
  const { platform, server, dispatch, held } = await fly(
    { formResponses: mine, sorties: [buildSortie({ ...flown, formResponses: mine })] },
    {
      devices: [buildDeviceEntry({ deviceIdentifier: 'tablet', endTime: minute(5) }), buildDeviceEntry()],
      sorties: [{ ...buildServerSortie(flown), formResponses: theirs }],
    },
  );
  server.on(DOCUMENTATION, { missionId: 1, missionDocumentation: { formResponses: theirs } });
  dispatch(nextStep());
  await pass(4);
  const question = ['Answered on Two Devices', expect.stringContaining('Site check'), expect.anything()];
  expect(show.mock.calls).toEqual([question]);
  expect([platform.answers.get('mission 61'), platform.answers.get('flight 10 61')]).toEqual(sent);
  expect(held()).toMatchObject({ status: MissionStatus.DONE_FLYING, dirty: false });
});

test('an answer that came while the crew was typing its own is replaced only if the crew chooses so', async () => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('Theirs');
  const { platform, dispatch, held } = await fly();
  const step = WorkflowStep.WFS_PRE_MISSION;
  const answer = (value: string) => buildFormResponse({ values: { 1: [value] }, submittedTime: minute(3) });
  const missionDocumentation = { formResponses: { [step]: [answer('theirs')] } };
  const missionTime = platform.fetch().modificationTime;
  dispatch(getServerDocumentationSuccess(1, { ...buildServerDocumentation(), missionTime, missionDocumentation }));
  const typed = { ...answer('mine'), submittedTime: minute(4), seenValues: [{ 1: [''] }], needsSync: true };
  dispatch(writeBackFormResponses(1, { [step]: [typed] }));
  dispatch(nextStep());
  await pass(4);
  expect(show).toHaveBeenCalledTimes(1);
  expect(platform.answers.size).toBe(0);
  expect(held()).toMatchObject({ dirty: false });
});

test('the crew can still choose between two answers after the office has finalised the mission', async () => {
  let choose: (button: string) => void = () => {};
  const answered = new Promise<string>((resolve) => {
    choose = resolve;
  });
  jest.spyOn(alerts, 'show').mockClear().mockReturnValue(answered);
  const ended = { status: MissionStatus.COMPLETED, actualEndTime: minute(5), sorties: [] };
  const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ overtakenBy: { 1: ['theirs'] } })] };
  const { platform, dispatch, held } = await fly({ ...ended, dirty: false, formResponses }, ended);
  platform.edit({ status: MissionStatus.FINALISED });
  dispatch(refreshMissionList());
  await pass(5);
  choose('Mine');
  await pass(10);
  expect(held()).toMatchObject({ forBackup: true });
});

test('a flight that another device posts while the answers are being asked for stays on the server', async () => {
  const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: true })] };
  const devices = [buildDeviceEntry({ deviceIdentifier: 'tablet', endTime: minute(5) }), buildDeviceEntry()];
  const { platform, server, dispatch } = await fly({ formResponses }, { devices });
  server.on(DOCUMENTATION, after(20000, { missionId: 1, missionDocumentation: {} }));
  dispatch(nextStep());
  await pass(1);
  const theirs = { id: 99, status: SortieStatus.COMPLETED, startTime: minute(1), endTime: minute(2), notes: 'Theirs' };
  platform.mission.sorties.push(buildServerSortie(theirs));
  await pass(30);
  expect(platform.mission.sorties?.map(({ notes }) => notes).sort()).toEqual(['Theirs', 'Windy']);
});

test('nobody is asked about an answer that was corrected, seen and typed over while the answers were being asked for', async () => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('Theirs');
  const { WFS_PRE_MISSION, WFS_POST_FLIGHT: step } = WorkflowStep;
  const form = { step, localId: `${step}-Mission-1-61`, submittedTime: minute(5) };
  const answer = (value: string) => buildFormResponse({ ...form, values: { 1: [value] } });
  const flight = (value: string) => ({ ...buildServerSortie({ id: 10 }), formResponses: { [step]: [answer(value)] } });
  const { platform, server, dispatch } = await fly(
    {
      formResponses: { [WFS_PRE_MISSION]: [buildFormResponse({ formId: 62, needsSync: true })] },
      sorties: [buildSortie({ id: 10, formResponses: { [step]: [answer('first')] } })],
    },
    {
      devices: [buildDeviceEntry({ deviceIdentifier: 'tablet', endTime: minute(5) }), buildDeviceEntry()],
      sorties: [flight('first')],
    },
  );
  server.on(DOCUMENTATION, after(8000, { missionId: 1, missionDocumentation: {} }));
  dispatch(postMissionData(1));
  await pass(2);
  platform.edit({ sorties: [{ ...flight('corrected'), modificationTime: minute(7) }] });
  dispatch(refreshMissionList());
  await pass(1);
  const mine = { ...answer('mine'), seenValues: [{ 1: ['corrected'] }], needsSync: true };
  dispatch(completeFlightDocumentation(step, 1, [mine], { id: 10 }));
  await pass(20);
  expect(show).not.toHaveBeenCalled();
  expect(platform.answers.get('flight 10 61')).toBe('mine');
});

test.each([
  { isShared: false, isUnsent: true, isKnown: false, asked: 0 },
  { isShared: false, isUnsent: true, isKnown: false, modificationTime: minute(9), asked: 1 },
  { isShared: true, isUnsent: false, isKnown: false, asked: 0 },
  { isShared: true, isUnsent: true, isKnown: true, asked: 0 },
  { isShared: true, isUnsent: true, isKnown: false, asked: 1 },
])('a post fetches the answers of others only if they can matter (%#)', async (row) => {
  const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: row.isUnsent })] };
  const others = row.isShared ? [buildDeviceEntry({ deviceIdentifier: 'tablet', endTime: minute(5) })] : [];
  const { modificationTime = minute(0) } = row;
  const devices = [...others, buildDeviceEntry()];
  const { platform, server, dispatch } = await fly({ formResponses }, { devices, modificationTime });
  const missionTime = row.isKnown ? platform.mission.modificationTime : undefined;
  dispatch(getServerDocumentationSuccess(1, { ...buildServerDocumentation(), missionTime }, {}));
  dispatch(nextStep());
  await pass(1);
  expect(server.asked('documentation')).toHaveLength(row.asked);
});

test('a mission that another device has completed takes the flights of this one and asks for no takeover', async () => {
  const { platform, dispatch, held } = await fly({}, { devices: elsewhere, status: MissionStatus.COMPLETED });
  dispatch(nextStep());
  await pass(1);
  expect(held()).toMatchObject({ status: MissionStatus.COMPLETED, dirty: false });
  expect(held()?.missionStep).toBeUndefined();
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Windy' }]);
});

test.each([
  ['has completed it too', MissionStatus.COMPLETED, true],
  ['has nothing else to send', MissionStatus.DONE_FLYING, false],
])(
  'a defect declared here outweighs the verdict of the device that completed the mission, when this one %s',
  async (_, status, dirty) => {
    const rpa = { rpaId: 21, unlistedRpaId: null };
    const { server, dispatch, routes } = await fly(
      {
        ...{ status, dirty, sorties: [], actualEndTime: dirty ? minute(50) : undefined },
        serviceabilitySignoff: [
          {
            ...rpa,
            serviceability: Serviceability.UNSERVICEABLE,
            reason: 'Cracked',
            unserviceablePresetIssuesIndex: [],
          },
        ],
      },
      {
        ...{ status: MissionStatus.COMPLETED, actualEndTime: minute(40), modificationTime: minute(40) },
        devices: [buildDeviceEntry({ deviceIdentifier: 'b' })],
        serviceabilitySignoffs: [
          { ...rpa, maintenanceLogId: null, serviceability: Serviceability.SERVICEABLE, signoffTime: minute(40) },
        ],
      },
    );
    const receive = jest.fn(routes[COMPLETE]);
    server.on(COMPLETE, receive);
    dispatch(refreshMissionList());
    await pass(5);
    expect(receive.mock.calls.map(([{ body }]) => body)).toMatchObject([
      { serviceabilitySignoff: [{ ...rpa, serviceability: 'UNSERVICEABLE', reason: 'Cracked' }] },
    ]);
  },
);

test('a post that a completed mission does not take is not repeated at once', async () => {
  const { server, dispatch } = await fly(
    { localPrimaryDeviceInfo: null },
    {
      status: MissionStatus.COMPLETED,
      actualEndTime: minute(50),
      devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
    },
  );
  for (const route of [DEVICE_ROLE, FLYING, COMPLETE]) server.on(route, refusal(500));
  dispatch(postMissionData(1));
  await pass(20);
  expect(server.asked('PUT').length).toBeLessThan(6);
});

test("a defect that is found after the mission's completion is sent too", async () => {
  const completed = { status: MissionStatus.COMPLETED, actualEndTime: minute(50) };
  const sorties = [buildServerSortie({ id: 10 })];
  const { platform, dispatch, held } = await fly(
    { ...completed, dirty: false, sorties: [buildSortie({ id: 10 })], modificationTime: minute(0) },
    { ...completed, sorties },
  );
  dispatch(updateRpaServiceabilitySignoff(1, declareUnserviceable(21, [], 'Cracked')));
  await pass(5);
  expect(platform.mission.serviceabilitySignoffs).toMatchObject([{ rpaId: 21, serviceability: 'UNSERVICEABLE' }]);
  expect(held()).toMatchObject({ status: MissionStatus.COMPLETED, dirty: false });
});

test("an answer is kept if a refresh shows the office's completion before the post is refused", async () => {
  const formResponses = {
    [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ values: { 1: ['yes'] }, needsSync: true })],
  };
  const { platform, routes, server, dispatch } = await fly({ formResponses, sorties: [] });
  server.on(
    FLYING,
    (call) => {
      platform.edit({ status: MissionStatus.COMPLETED, actualEndTime: minute(60) });
      dispatch(updateMissions([platform.fetch()], DEVICE_ID));
      return routes[FLYING](call);
    },
    1,
  );
  for (let post = 0; post < 2; post++) {
    dispatch(postMissionData(1));
    await pass(2);
  }
  expect(platform.answers.get('mission 61')).toBe('yes');
});

test('a take-off and a landing are written at once', async () => {
  const { server, dispatch } = await fly();
  server.on(MISSION, silence);
  const written = async () => {
    await settle();
    const file = await stateFiles.read('MissionResultsReducer', JSON.parse);
    return (file as { state: MissionResultsState }).state.missionResults[0]?.sorties[0]?.status;
  };
  dispatch(startSortie(1, buildSortie(), []));
  expect(await written()).toBe(SortieStatus.STARTED);
  dispatch(endSortie(1, buildSortie(), minute(50)));
  expect(await written()).toBe(SortieStatus.COMPLETED);
});

describe('an end whose reply got lost is no reason for a backup', () => {
  const { CANCELLED, COMPLETED, FINALISED } = MissionStatus;
  test.each([
    ['the list', refreshMissionList(), CANCELLED, CANCELLED],
    ['the mission', retrySyncMission(1), CANCELLED, CANCELLED],
    ['its next post', postMissionData(1), CANCELLED, CANCELLED],
    ['its next post', postMissionData(1), COMPLETED, FINALISED],
    ['its next post', postMissionData(1), COMPLETED, COMPLETED],
  ])('when %s tells: %#', async (_, ask, status, later) => {
    const { platform, routes, server, dispatch, held } = await fly();
    const route = status === CANCELLED ? FLYING : COMPLETE;
    server.on(route, takeAndLose(routes[route]), 1);
    dispatch(end(status));
    await pass(1);
    expect(held()).toMatchObject({ dirty: true, syncing: false });
    if (later !== status) platform.edit({ status: later });
    dispatch(ask);
    await pass(2);
    expect(platform.mission.status).toBe(later);
    expect(held()).toMatchObject({ dirty: false });
    expect(held()?.forBackup).toBeFalsy();
  });

  test('unless the crew has answered a form since', async () => {
    const { platform, routes, server, dispatch, held } = await fly();
    server.on(COMPLETE, takeAndLose(routes[COMPLETE]), 1);
    dispatch(end(COMPLETED));
    await pass(1);
    const step = WorkflowStep.WFS_POST_FLIGHT;
    dispatch(completeFlightDocumentation(step, 1, [buildFormResponse({ step, needsSync: true })]));
    platform.edit({ status: FINALISED });
    dispatch(postMissionData(1));
    await pass(2);
    expect(held()).toMatchObject({
      forBackup: true,
      sorties: [{ formResponses: { [step]: [{ needsSync: true }] } }],
    });
  });
});

describe('a mission completed before its first upload', () => {
  const approvalConditions = [
    {
      id: 71,
      approvalConditionsAccepted: true,
      isApprovalConditionsViewOnly: false,
      acceptApproval: { acceptTime: minute(3), missionApprovalId: 71 },
    },
  ];
  const acknowledge = (noticeId: number, personId: number) => ({
    ...{ noticeId, personId, acknowledged: true, acknowledgementTime: minute(4) },
  });
  const noticeAcknowledgementList = [acknowledge(701, buildPerson().id), acknowledge(702, 99)];

  test.each([
    ['with accepted conditions', { approvalConditions }],
    ['with acknowledged notices', { noticeAcknowledgementList }],
  ])('%s first sends these', async (_, fields) => {
    const { platform, server, dispatch, held } = await fly(fields, { approvals: [buildApproval()] });
    dispatch(end(MissionStatus.COMPLETED));
    await pass(2);
    expect(server.asked('PUT')).toEqual([put('flying'), put('complete')]);
    const [flying] = server.calls.filter(({ name }) => name === put('flying'));
    expect(flying?.body).toMatchObject({
      status: MissionStatus.DONE_FLYING,
      approvalAcceptanceList: 'approvalConditions' in fields ? [approvalConditions[0]?.acceptApproval] : [],
      // The acknowledgements of other crew members are not sent.
      noticeAcknowledgementList:
        'approvalConditions' in fields ? [] : [{ noticeId: 701, acknowledgementTime: minute(4) }],
    });
    expect(flying?.body).not.toHaveProperty('actualEndTime');
    expect(platform.mission).toMatchObject({ status: MissionStatus.COMPLETED, actualEndTime: minute(50) });
    expect(held()).toMatchObject({ dirty: false, status: MissionStatus.COMPLETED });
  });

  test('also sends these first if it was aborted after a defect, which is sent with its end', async () => {
    const { platform, server, dispatch, held } = await fly({ approvalConditions }, { approvals: [buildApproval()] });
    dispatch(updateRpaServiceabilitySignoff(1, declareUnserviceable(21, [], 'Cracked')));
    const { CANCELLED } = MissionStatus;
    dispatch(completeMission(1, CANCELLED, MissionOutcome.INCOMPLETE, WorkflowStep.WFS_POST_MISSION, [], minute(50)));
    await pass(5);
    expect(server.asked('PUT')).toEqual([put('flying'), put('complete')]);
    const serviceabilitySignoffs = [{ rpaId: 21, serviceability: 'UNSERVICEABLE' }];
    expect(platform.mission).toMatchObject({ status: CANCELLED, serviceabilitySignoffs });
    expect(held()).toMatchObject({ status: CANCELLED, dirty: false });
  });

  test('completes with the flight that the office has added before the first reply arrives', async () => {
    const { platform, routes, server, dispatch } = await fly({ approvalConditions }, { approvals: [buildApproval()] });
    server.on(FLYING, async (call) => {
      const reply = routes[FLYING](call);
      platform.edit({
        sorties: [...platform.mission.sorties, buildServerSortie({ id: 10, number: 2, notes: 'Office' })],
      });
      await delay(5000);
      return reply;
    });
    server.on(MISSION, after(3000, routes[MISSION]), 1);
    dispatch(retrySyncMission(1));
    dispatch(end(MissionStatus.COMPLETED));
    await pass(10);
    expect(server.asked('PUT')).toEqual([put('flying'), put('complete')]);
    expect(platform.mission.sorties).toMatchObject([{ notes: 'Windy' }, { notes: 'Office' }]);
  });

  test('is sent in one request if there is nothing of the kind', async () => {
    const { server, dispatch } = await fly({}, { approvals: [buildApproval()] });
    dispatch(end(MissionStatus.COMPLETED));
    await pass(2);
    expect(server.asked('PUT')).toEqual([put('complete')]);
  });
});

test.each([
  ['is down', FLYING, refusal(500), undefined],
  ['breaks off', FLYING, lostReply, undefined],
  ['does not answer', FLYING, silence, undefined],
  ['does not answer whose mission it is', MISSION, silence, undefined],
  ['refuses access', FLYING, refusal(403), NO_ACCESS],
  ['refuses access from the beginning', MISSION, refusal(403), NO_ACCESS],
])('a server that %s leaves no mark of running work, and the work stays', async (_, route, answer, message) => {
  const { server, dispatch, select, held } = await fly();
  server.on(route, answer);
  dispatch(postMissionData(1));
  await pass(65);
  expect(held()).toMatchObject({ dirty: true, syncing: false, sorties: [{ notes: 'Windy' }] });
  expect(held()?.forBackupMessage).toBe(message);
  expect(select(getAsyncState).missionResults.syncing).toBe(false);
});

test('a mission that the office closes before the upload is offered for a backup', async () => {
  const { platform, routes, server, dispatch, held } = await fly();
  server.on(FLYING, (call) => {
    platform.edit({ status: MissionStatus.CANCELLED });
    return routes[FLYING](call);
  });
  dispatch(postMissionData(1));
  await pass(2);
  expect(held()).toMatchObject({ forBackupMessage: CLOSED, sorties: [{ notes: 'Windy' }] });
});

test.each([
  ['a refresh', refreshMissionList()],
  ['the sync of this mission', retrySyncMission(1)],
])('%s asks about a begun mission that the office has cancelled, also if all of it was sent', async (_, ask) => {
  const { platform, dispatch, held } = await fly({ dirty: false, sorties: [] });
  platform.edit({ status: MissionStatus.CANCELLED });
  dispatch(ask);
  await pass(2);
  expect(held()).toMatchObject({ status: MissionStatus.FLYING, forBackupMessage: CLOSED });
});

describe('a crew that loses the access in the air', () => {
  const flight = buildSortie({ unsavedId: 'a', status: SortieStatus.STARTED, startTime: minute(5), takeOff: 'unsent' });
  const takeOff = async () => {
    const phone = await fly({ sorties: [{ ...flight, dirty: true }] });
    phone.dispatch(postMissionData(1));
    await pass(2);
    phone.server.on(MISSION, refusal(403));
    phone.dispatch(retrySyncMission(1));
    await pass(2);
    expect(phone.held()).toMatchObject({ forBackupMessage: NO_ACCESS });
    return phone;
  };

  test.each([
    ['a refresh', refreshMissionList()],
    ['the landing', endSortie(1, flight, minute(50))],
  ])('and gets it back lands its flight there, as soon as %s finds out', async (_, action) => {
    const { platform, routes, server, dispatch, held } = await takeOff();
    server.on(MISSION, routes[MISSION]);
    dispatch(action);
    expect(held()?.forBackup && !held()?.sorties.some(isInTheAir)).toBeFalsy();
    await pass(2);
    expect(held()?.forBackup).toBeFalsy();
    dispatch(endSortie(1, flight, minute(50)));
    await pass(2);
    expect(platform.mission.sorties).toMatchObject([{ unsavedId: 'a', endTime: minute(50) }]);
  });

  test('is asked about a backup once it has landed', async () => {
    const { dispatch, held } = await takeOff();
    dispatch(endSortie(1, flight, minute(50)));
    await pass(2);
    expect(held()).toMatchObject({ forBackupMessage: NO_ACCESS, sorties: [{ endTime: minute(50) }] });
  });
});

test('a post takes along the flights that the server has got from elsewhere', async () => {
  const { platform, dispatch, held } = await fly({}, { sorties: [buildServerSortie({ id: 10, notes: 'Office' })] });
  dispatch(postMissionData(1));
  await pass(2);
  expect(platform.mission.sorties).toMatchObject([{ id: 10, notes: 'Office' }, { notes: 'Windy' }]);
  expect(held()).toMatchObject({ dirty: false, sorties: [{ notes: 'Office' }, { notes: 'Windy' }] });
});

test('a flight that a late post has removed is on the server only once, even if another device brings it back', async () => {
  const { platform, server, dispatch } = await fly();
  dispatch(postMissionData(1));
  await pass(2);
  const elsewhere = toPostingCopy(newRemoteMissionToMissionResult(platform.fetch(), 'other'), false);
  platform.edit({ sorties: [] });
  server.on(FLYING, refusal(500), 2);
  dispatch(updateSortieDetails(1, 1, { pilotId: 12 }));
  dispatch(postMissionData(1));
  await pass(2);
  platform.putFlying(toFlyingCommand(elsewhere, undefined, undefined));
  dispatch(postMissionData(1));
  await pass(2);
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Windy', pilotId: 12 }]);
});

test("a flight is kept if another device's late post replaces it", async () => {
  const devices = [buildDeviceEntry({ deviceIdentifier: 'b', endTime: minute(0) }), buildDeviceEntry()];
  const planned = buildServerSortie({ id: 10 });
  const flown = buildSortie({ id: 10, startTime: minute(1), notes: 'Windy', takeOff: 'unsent', dirty: true });
  const { platform, dispatch, held } = await fly({ sorties: [flown] }, { sorties: [planned], devices });
  dispatch(postMissionData(1));
  await pass(2);
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Windy' }]);
  const theirs = { pilotId: 12, startTime: minute(9), notes: 'Calm', modificationTime: new Date().toISOString() };
  platform.edit({ sorties: [{ ...planned, ...theirs }] });
  await pass(10);
  expect(held()?.sorties).toMatchObject([{ notes: 'Calm' }, { notes: 'Windy', dirty: true }]);
});

test('posts are sent one at a time, and a mission with nothing new is not sent', async () => {
  const { routes, server, dispatch } = await fly();
  server.on(FLYING, after(5000, routes[FLYING]));
  for (let i = 0; i < 3; i++) dispatch(postMissionData(1));
  await pass(4);
  expect(server.asked('PUT')).toHaveLength(1);
  await pass(10);
  expect(server.asked('PUT')).toHaveLength(1);
});

test('slow notices after a completion hold up no other post', async () => {
  await setAccessToken('token');
  const { platform, server, dispatch } = await fly({}, {}, readyToFlyInstantly());
  server.on('QUERY findNotices', silence);
  dispatch(end(MissionStatus.COMPLETED));
  await pass(5);
  expect(platform.mission.status).toBe(MissionStatus.COMPLETED);
  dispatch(updateSortieDetails(1, 1, { notes: 'Calm' }));
  dispatch(postMissionData(1));
  await pass(5);
  expect(platform.mission.sorties).toMatchObject([{ notes: 'Calm' }]);
});

test('the notification of the next flight stays when the server accepts the completion of the previous mission', async () => {
  const { dispatch, held } = await fly();
  const wipe = jest.spyOn(localNotifications, 'cancelAll');
  const sorties = [buildServerSortie({ status: SortieStatus.STARTED, endTime: null })];
  const next = buildMission({ id: 2, status: MissionStatus.FLYING, devices: [buildDeviceEntry()], sorties });
  dispatch(insertMission(next, DEVICE_ID));
  dispatch(end(MissionStatus.COMPLETED));
  await pass(5);
  expect(held()).toMatchObject({ dirty: false, status: MissionStatus.COMPLETED });
  expect(wipe).not.toHaveBeenCalled();
});

test('the state is written to the device before it is sent', async () => {
  const { routes, server, dispatch } = await fly();
  const written: unknown[] = [];
  server.on(FLYING, async (call) => {
    written.push(await stateFiles.read('MissionResultsReducer', JSON.parse));
    return routes[FLYING](call);
  });
  dispatch(updateSortieDetails(1, 1, { notes: 'Calm' }));
  dispatch(postMissionData(1));
  await pass(1);
  expect(written).toMatchObject([{ state: { missionResults: [{ sorties: [{ notes: 'Calm' }] }] } }]);
});

test('a correction is kept if the previous one arrives later and without a reply', async () => {
  const flight = { id: 10, modificationTime: minute(0) };
  const { platform, routes, server, dispatch } = await fly(
    { dirty: false, sorties: [buildSortie({ ...flight, takeOff: 'sent' })] },
    { sorties: [buildServerSortie(flight)] },
  );
  server.on(FLYING, after(5000, takeAndLose(routes[FLYING])), 1);
  const correct = async (duration: number) => {
    dispatch(updateSortieDetails(1, 1, { duration }));
    dispatch(postMissionData(1));
    await pass(2);
  };
  await correct(300);
  await correct(360);
  await pass(5);
  expect(platform.mission.sorties).toMatchObject([{ manualDuration: 360 }]);
});

test.each([
  ['an upload', FLYING, 1],
  ['a step', FLYING, 0],
  ['a look at the answers', DOCUMENTATION, 1],
] as const)('after a logout in the middle of %s nothing of the mission comes back', async (_, route, seconds) => {
  const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: true })] };
  const devices = [buildDeviceEntry({ deviceIdentifier: 'tablet', endTime: minute(5) }), buildDeviceEntry()];
  const { routes, server, dispatch, select } = await fly({ formResponses }, { devices });
  const answers = { ...routes, [DOCUMENTATION]: { missionId: 1, missionDocumentation: { formResponses } } };
  server.on(DOCUMENTATION, answers[DOCUMENTATION]);
  server.on(route, after(5000, answers[route]));
  dispatch(nextStep());
  await pass(seconds);
  dispatch(logoutUser());
  await pass(10);
  expect(select(getMissionList)).toEqual([]);
  expect(select(getMissionResultsState)).toEqual(initialMissionResultsState);
  expect(select(getServerDocumentation)).toEqual({});
});

test('a late copy does not replace a newer one in the list', async () => {
  const { platform, server, dispatch, select } = await fly();
  const early = platform.fetch();
  server.on(MISSION, after(5000, early), 1);
  dispatch(nextStep());
  dispatch(end(MissionStatus.COMPLETED));
  await pass(10);
  expect(select(getMissionList)).toMatchObject([{ status: MissionStatus.COMPLETED }]);
});

test.each([
  ['a takeover', registerMissionPrimaryDevice(1)],
  ['a beginning', startMission(1, true)],
])('the claim of %s counts before its reply has come, and survives a restart', async (_, action) => {
  const { routes, server, dispatch, held } = await fly({ localPrimaryDeviceInfo: null }, { devices: [] });
  server.on(DEVICE_ROLE, after(5000, routes[DEVICE_ROLE]));
  dispatch(action);
  await pass(1);
  expect(held()?.localPrimaryDeviceInfo).toMatchObject({ status: 'REQUIRE_UPDATE', endTime: null });
  await pass(5);
  expect(held()?.localPrimaryDeviceInfo).toMatchObject({ status: 'SYNCED' });
});

test('a claim that the reply leaves out no longer counts, and no sync makes it again', async () => {
  const { platform, server, dispatch, held } = await fly({ localPrimaryDeviceInfo: null }, { devices: [] });
  platform.mission.devices = [buildDeviceEntry({ deviceIdentifier: 'another' })];
  server.on(DEVICE_ROLE, () => platform.mission.devices, 1);
  dispatch(registerMissionPrimaryDevice(1));
  await pass(1);
  expect(held()).toMatchObject({ localPrimaryDeviceInfo: null, missionStep: TAKEOVER_STEP });
  dispatch(retrySyncMission(1));
  await pass(1);
  expect(platform.mission.devices).toMatchObject([{ deviceIdentifier: 'another', endTime: null }]);
});

test('a claim made while the mission is fetched takes the role from nobody, though nothing else has changed', async () => {
  const modificationTime = minute(5);
  const { platform, dispatch, held } = await fly(
    { dirty: false, sorties: [], localPrimaryDeviceInfo: null, modificationTime },
    { devices: [], modificationTime },
  );
  platform.mission.devices = [buildDeviceEntry({ deviceIdentifier: 'another', startTime: minute(6) })];
  dispatch(retrySyncMission(1));
  dispatch(registerMissionPrimaryDevice(1, true));
  await pass(1);
  expect(platform.mission.devices).toMatchObject([{ deviceIdentifier: 'another', endTime: null }]);
  expect(held()).toMatchObject({ missionStep: TAKEOVER_STEP });
});

test('a claim that fails after a logout is not left to the next person', async () => {
  const { platform, server, dispatch, held } = await fly({ localPrimaryDeviceInfo: null }, { devices: [] });
  server.on(DEVICE_ROLE, after(5000, refusal(500)));
  dispatch(registerMissionPrimaryDevice(1));
  await pass(1);
  dispatch(logoutUser());
  dispatch(insertMission(platform.fetch(), DEVICE_ID));
  await pass(5);
  expect(held()).toMatchObject({ id: 1 });
  expect(held()?.localPrimaryDeviceInfo).toBeFalsy();
});

test('a claim that cannot be made is made again by the next sync', async () => {
  const { routes, server, dispatch, held } = await fly({ localPrimaryDeviceInfo: null }, { devices: [] });
  server.on(DEVICE_ROLE, refusal(500));
  dispatch(registerMissionPrimaryDevice(1));
  await pass(1);
  expect(held()?.localPrimaryDeviceInfo).toMatchObject({ status: 'REQUIRE_UPDATE', endTime: null });
  server.on(DEVICE_ROLE, routes[DEVICE_ROLE]);
  dispatch(retrySyncMission(1));
  await pass(1);
  expect(held()?.localPrimaryDeviceInfo).toMatchObject({ status: 'SYNCED' });
});
