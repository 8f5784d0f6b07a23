import { getRequestHeaders } from '@/api/headers';
import { checkDeviceConnection } from '@/features/device/actions';
import { endSortie } from '@/features/missionDetails/actions/flights';
import { enterMission } from '@/features/missionDetails/service/enterMission';
import { refreshMissionList, retrySyncMission } from '@/features/missions/actions/list';
import { updateNextStep } from '@/features/missions/actions/run';
import { takeUpMission } from '@/features/missions/actions/sync';
import { TAKEOVER_STEP } from '@/features/missions/rules/primaryDevice';
import { getCurrentMissionResult, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import {
  type DeviceEntry,
  type DisplayableMission,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '@/features/missions/types';
import type { MissionRun } from '@/features/missionWorkflow/rules/missionRun';
import { calibrateMissionStatusAndStep } from '@/features/missionWorkflow/rules/workflowMoves';
import { getMissionRun, getStepLoadingText } from '@/features/missionWorkflow/selectors';
import { MissionSubStep } from '@/features/missionWorkflow/types';
import { NoticeRelevance, NoticeStatus, OperatingRequirement } from '@/features/notices/types';
import { updateIsAutoSync } from '@/features/settings/actions';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  minute,
} from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { after, silence, startFakeServer } from '@/testing/fakeServer';
import { DEVICE_ROLE, LIST, MISSION, missionRoutes } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const { ACTIVATE_MISSION, TAKEOVER_PRIMARY_ROLE, START_MISSION, PRE_DEPARTURE, PRE_MISSION, END_FLIGHT } =
  MissionSubStep;
const { MISSION_SUMMARY, CANCELLED_MISSION_SUMMARY } = MissionSubStep;
const { READY_TO_FLY, PREPARED, ON_SITE, FLYING, COMPLETED, CANCELLED } = MissionStatus;

const first = buildServerSortie({ id: 10, startTime: minute(1), endTime: minute(5) });
const second = buildServerSortie({ id: 11, number: 2, status: SortieStatus.STARTED, startTime: minute(6) });
const elsewhere = { devices: [buildDeviceEntry({ deviceIdentifier: 'other' })], modificationTime: minute(9) };

/** Opens the mission's screen with a copy from before another device or the office has moved the mission on. */
const open = async (
  local: Partial<MissionResult>,
  mission: Partial<DisplayableMission>,
  isConnected = true,
  known = mission.devices,
) => {
  const platform = createMissionServer(buildMission(mission));
  const server = startFakeServer(missionRoutes(platform));
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected },
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission({ devices: known })] },
    MissionResultsReducer: { missionResults: [buildMissionResult(local)] },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  await getRequestHeaders();
  jest.useFakeTimers({ now: Date.parse(minute(10)) });
  return { platform, server, ...phone };
};

afterEach(() => {
  jest.useRealTimers();
});

const notice = { id: 3, status: NoticeStatus.ACTIVE, operatingRequirement: OperatingRequirement.ACKNOWLEDGE };
const issued = [{ status: NoticeRelevance.APPLICABLE, notice, acknowledgementList: [] }];

test.each<[string, MissionSubStep, Partial<MissionResult>, Partial<DisplayableMission>, MissionSubStep, boolean]>([
  ['ready', ACTIVATE_MISSION, {}, {}, START_MISSION, true],
  [
    'ready, with a notice issued meanwhile',
    ACTIVATE_MISSION,
    {},
    { missionNoticeList: issued as never, modificationTime: minute(9) },
    PRE_MISSION,
    true,
  ],
  [
    'begun elsewhere',
    ACTIVATE_MISSION,
    {},
    { ...elsewhere, status: FLYING, sorties: [first] },
    TAKEOVER_PRIMARY_ROLE,
    false,
  ],
  [
    'in the air with the next flight',
    TAKEOVER_PRIMARY_ROLE,
    { status: FLYING, sorties: [buildSortie({ id: 10, status: SortieStatus.STARTED, startTime: minute(1) })] },
    { ...elsewhere, status: FLYING, sorties: [first, second] },
    END_FLIGHT,
    true,
  ],
  [
    'cancelled by the office, with a flight in the air',
    TAKEOVER_PRIMARY_ROLE,
    { status: FLYING },
    { ...elsewhere, status: CANCELLED, sorties: [second] },
    CANCELLED_MISSION_SUMMARY,
    false,
  ],
  [
    'completed elsewhere',
    TAKEOVER_PRIMARY_ROLE,
    { status: FLYING },
    { ...elsewhere, status: COMPLETED, sorties: [first] },
    MISSION_SUMMARY,
    false,
  ],
])('a mission that is %s', async (_, subStep, local, mission, expected, claims) => {
  const { platform, server, dispatch, select } = await open(local, { status: READY_TO_FLY, ...mission });
  dispatch(takeUpMission(1, subStep));
  await pass(5);
  const held = select(getCurrentMissionResult);
  expect(held?.missionStep?.missionSubStep).toBe(expected);
  expect(server.asked('deviceRole')).toHaveLength(claims ? 1 : 0);
  expect(platform.mission.sorties).toEqual(mission.sorties ?? []);
});

test.each<[string, Partial<DisplayableMission>, MissionSubStep, number]>([
  ['claims it with its first post', {}, START_MISSION, 1],
  [
    'asks for the takeover from a device that flies it',
    { ...elsewhere, status: FLYING, sorties: [first] },
    TAKEOVER_PRIMARY_ROLE,
    0,
  ],
])(
  'a crew waits five seconds for the server, then begins the mission without an answer and %s',
  async (_, mission, expected, claims) => {
    const { platform, server, dispatch, select } = await open({}, { status: READY_TO_FLY, ...mission });
    const getSubStep = () => select(getCurrentMissionResult)?.missionStep?.missionSubStep;
    server.on(MISSION, silence, 1);
    dispatch(takeUpMission(1, ACTIVATE_MISSION));
    await pass(4.5);
    expect(getSubStep()).toBeUndefined();
    server.on(MISSION, after(1000, platform.fetch));
    await pass(1);
    expect(getSubStep()).toBe(START_MISSION);
    expect(server.asked('deviceRole')).toEqual([]);
    await pass(25);
    expect(getSubStep()).toBe(expected);
    expect(server.asked('deviceRole')).toHaveLength(claims);
  },
);

test.each([
  ['with its forms', false, PRE_DEPARTURE],
  ['without them if they are late', true, START_MISSION],
])('a mission whose workflow the office has changed begins %s', async (_, isLate, expected) => {
  const forms = { 'pre-departure': { forms: [buildRequiredForm(3, [])], attachments: [] } };
  const documentation = buildServerDocumentation({ missionId: 1, missionRequiredDocumentation: forms });
  const { server, dispatch, select } = await open(
    {},
    { missionWorkflowVersionId: 99, readyTime: minute(9), modificationTime: minute(9) },
  );
  server.on('GET /mobileapi/user/missions/*/documentation', isLate ? silence : documentation);
  dispatch(takeUpMission(1, ACTIVATE_MISSION));
  await pass(6);
  expect(select(getCurrentMissionResult)?.missionStep?.missionSubStep).toBe(expected);
  expect(server.asked('deviceRole')).toHaveLength(1);
});

test('a takeover brings the answers that the other device has given', async () => {
  const { server, dispatch } = await open({ status: FLYING }, { ...elsewhere, status: FLYING, sorties: [first] });
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(5);
  expect(server.asked('documentation')).toHaveLength(1);
});

test.each<[string, number, Partial<MissionResult>]>([
  ['after 6 s, over an unsent end', 6, { status: COMPLETED, actualEndTime: minute(5), dirty: true }],
  ['after 18 s, over an unsent end', 18, { status: COMPLETED, actualEndTime: minute(5), dirty: true }],
  ['after 18 s, over the flight records', 18, { status: FLYING }],
])(
  'a flight that another device has left in the air is landed here, whenever the server tells of it: %s',
  async (_, time, local) => {
    const sorties = [buildSortie({ id: 10, startTime: minute(1), endTime: minute(5) })];
    const { platform, server, dispatch, select } = await open(
      { missionStep: TAKEOVER_STEP, sorties, modificationTime: minute(5), ...local },
      { ...elsewhere, status: FLYING, sorties: [first, second] },
    );
    server.on(MISSION, after(time * 1000, platform.fetch), 2);
    const isSyncing = () => select(getStepLoadingText) === 'Syncing Mission...';
    dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
    await pass(Math.min(time, 15) - 1);
    expect(isSyncing()).toBe(true);
    await pass(2);
    expect(isSyncing()).toBe(false);
    await pass(30);
    const run = select(getMissionRun) as MissionRun;
    for (const action of calibrateMissionStatusAndStep(run)) dispatch(action);
    expect(select(getCurrentMissionResult)).toMatchObject({
      status: FLYING,
      missionStep: { missionSubStep: END_FLIGHT },
    });
    dispatch(endSortie(1, select(getCurrentSortie) as Sortie, minute(12)));
    await pass(20);
    expect(platform.mission).toMatchObject({ status: FLYING, sorties: [{}, { id: 11, endTime: minute(12) }] });
  },
);

test('a mission that the office has taken back into planning is not begun', async () => {
  const { dispatch, select } = await open({}, { status: MissionStatus.DRAFT, modificationTime: minute(9) });
  dispatch(takeUpMission(1, ACTIVATE_MISSION));
  await pass(1);
  expect(select(getCurrentMissionResult)?.status).toBe(MissionStatus.DRAFT);
});

test.each([
  ['after the mission has been fetched', 5],
  ['when no answer comes', 20],
])('a takeover sends what the device held back while another had the role, %s', async (_, seconds) => {
  const sorties = [buildSortie({ unsavedId: 'a', dirty: true, startTime: minute(1), endTime: minute(5) })];
  const ended = { status: MissionStatus.COMPLETED, actualEndTime: minute(6), dirty: true, sorties };
  const { platform, server, dispatch } = await open(ended, { ...elsewhere, status: FLYING });
  if (seconds > 15) server.on(MISSION, silence, 1);
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(seconds);
  expect(platform.mission).toMatchObject({ status: MissionStatus.COMPLETED, sorties: [{ unsavedId: 'a' }] });
});

test('without a connection a mission begins as the device knows it, and its first post keeps what others flew', async () => {
  const mission = { ...elsewhere, devices: [], status: FLYING, sorties: [first] };
  const { platform, server, dispatch, select } = await open({}, mission, false);
  dispatch(takeUpMission(1, ACTIVATE_MISSION));
  expect(select(getCurrentMissionResult)?.missionStep?.missionSubStep).toBe(START_MISSION);
  expect(server.calls).toEqual([]);
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(server.asked('flying')).toHaveLength(1);
  expect(platform.mission.sorties).toMatchObject([{ id: 10, endTime: minute(5) }]);
});

/** This phone does not know that another device has the mission. */
test.each([
  ['without a connection', false],
  ['in manual mode', true],
])('opening a mission %s does not take it from another device', async (_, isConnected) => {
  const flown = { ...elsewhere, status: FLYING, sorties: [second] };
  const { platform, store, dispatch, select } = await open({ status: PREPARED }, flown, isConnected, []);
  dispatch(updateIsAutoSync(!isConnected));
  enterMission(store);
  await pass(1);
  dispatch(checkDeviceConnection(true));
  dispatch(retrySyncMission(1));
  await pass(5);
  expect(platform.mission.devices).toEqual(elsewhere.devices);
  expect(calibrateMissionStatusAndStep(select(getMissionRun) as MissionRun)).toContainEqual(
    updateNextStep(1, TAKEOVER_STEP.missionMainStep, TAKEOVER_STEP.missionSubStep),
  );
});

test.each([
  ['as it was seen', minute(9)],
  ['changed since by the other crew', minute(10)],
])('an old copy that arrives after the takeover does not undo it: %s', async (_, modificationTime) => {
  const flown = { ...elsewhere, status: FLYING, sorties: [second] };
  const local = { status: FLYING, missionStep: TAKEOVER_STEP, modificationTime: minute(9) };
  const { platform, server, dispatch, select } = await open(local, flown);
  server.on(LIST, after(3000, [{ ...platform.fetch(), modificationTime }]), 1);
  dispatch(refreshMissionList());
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(6);
  expect(server.asked('deviceRole')).toHaveLength(1);
  expect(select(getCurrentMissionResult)?.missionStep?.missionSubStep).not.toBe(TAKEOVER_PRIMARY_ROLE);
});

test('a late reply to a claim does not take the mission back from a device that has claimed it since', async () => {
  const flown = { ...elsewhere, status: FLYING, sorties: [first] };
  const { platform, server, dispatch, select } = await open({ status: FLYING, missionStep: TAKEOVER_STEP }, flown);
  const own = buildDeviceEntry({ startTime: minute(10) });
  server.on(DEVICE_ROLE, after(6000, [own]), 1);
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(3);
  const third = buildDeviceEntry({ deviceIdentifier: 'third', startTime: minute(11) });
  platform.edit({ devices: [{ ...own, endTime: minute(11) }, third] });
  dispatch(refreshMissionList());
  await pass(6);
  expect(select(getCurrentMissionResult)?.localPrimaryDeviceInfo).toBeFalsy();
});

test('a takeover made without a connection is sent by the next refresh', async () => {
  const { platform, dispatch } = await open({ status: FLYING }, { ...elsewhere, status: FLYING }, false);
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(1);
  dispatch(updateIsAutoSync(false));
  dispatch(checkDeviceConnection(true));
  await pass(1);
  expect(platform.mission.devices).toEqual(elsewhere.devices);
  dispatch(refreshMissionList());
  await pass(5);
  expect(platform.mission.devices?.map(({ endTime }) => Boolean(endTime))).toEqual([true, false]);
});

test.each([
  ['right', 10],
  ['five minutes ahead', 15],
])('an unsent takeover gives way to a later one, even if the clock is %s', async (_, now) => {
  const { platform, dispatch, select } = await open(
    { status: ON_SITE, missionStep: TAKEOVER_STEP },
    { ...elsewhere, status: ON_SITE },
    false,
  );
  jest.setSystemTime(Date.parse(minute(now)));
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(1);
  const later = buildDeviceEntry({ deviceIdentifier: 'third', startTime: minute(12) });
  platform.mission.devices = [{ ...(elsewhere.devices[0] as DeviceEntry), endTime: minute(12) }, later];
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(platform.mission.devices.at(-1)).toEqual(later);
  expect(select(getCurrentMissionResult)?.missionStep).toEqual(TAKEOVER_STEP);
});

test('a takeover without an answer does not take the mission from a device that has claimed it since', async () => {
  const { platform, server, dispatch } = await open({ status: ON_SITE }, { ...elsewhere, status: ON_SITE });
  const later = buildDeviceEntry({ deviceIdentifier: 'third', startTime: minute(9) });
  platform.mission.devices = [later];
  server.on(MISSION, silence, 1);
  dispatch(takeUpMission(1, TAKEOVER_PRIMARY_ROLE));
  await pass(30);
  expect(platform.mission.devices).toEqual([later]);
});
