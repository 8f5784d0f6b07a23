import { BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION as NO_ACCESS } from '@/core/constants/missions';
import { getPlanMissionStatusLoadingDraft } from '@/features/asyncState/selectors';
import { storeAttachment } from '@/features/attachments/actions';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
import { logoutRequested } from '@/features/login/actions';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { retrySyncMission, selectMission, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getCurrentMissionInList, getMissionResultById } from '@/features/missions/selectors/results';
import { MissionMessageType, type MissionResult, MissionStatus } from '@/features/missions/types';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { updateIsAutoSync } from '@/features/settings/actions';
import { settingsRoot } from '@/features/settings/sagas/root';
import { fileTransfer } from '@/platform/fileTransfer';
import { buildMessage, buildMission, buildMissionResult, minute } from '@/testing/builders';
import { after, lostReply, proxyRefusal, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const { REQUIRES_UPLOADING } = StoredAttachmentStatus;
const MISSION = 'GET /mobileapi/user/missions/*';

const start = async (ids: number[]) => {
  const missions = ids.map((id) => buildMission({ id, status: MissionStatus.FLYING }));
  const server = startFakeServer({
    'GET /mobileapi/user/missions': missions,
    [MISSION]: ({ parts }) => missions.find(({ id }) => `${id}` === parts[0]) ?? refusal(404),
    'PUT /mobileapi/user/missions/*/flying': ({ parts }) => ({
      ...missions.find(({ id }) => `${id}` === parts[0]),
      modificationTime: minute(5),
    }),
  });
  const phone = await startApp([missionSyncRoot, settingsRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: missions },
    MissionResultsReducer: {
      missionResults: ids.map((id) => buildMissionResult({ id, status: MissionStatus.FLYING, dirty: true })),
    },
  });
  jest.useFakeTimers();
  const resultOf = (id: number) => phone.select((state) => getMissionResultById(state, id));
  return { server, ...phone, resultOf };
};

afterEach(() => {
  jest.useRealTimers();
});

test('a mission that fails does not hold up the others, and can be tried again', async () => {
  const { server, dispatch, resultOf } = await start([1, 2, 3]);
  server.on('GET /mobileapi/user/missions/2', refusal(500, 'Down'), 2);
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(resultOf(1)).toMatchObject({ syncStatus: 'idle', syncRetryCount: 0 });
  expect(resultOf(3)).toMatchObject({ syncStatus: 'idle' });
  expect(resultOf(2)).toMatchObject({ syncStatus: 'failed', syncRetryCount: 1, dirty: true });
  dispatch(retrySyncMission(2));
  await pass(5);
  expect(resultOf(2)?.syncRetryCount).toBe(2);
  dispatch(retrySyncMission(2));
  await pass(5);
  expect(resultOf(2)).toMatchObject({ syncStatus: 'idle', syncRetryCount: 0, syncError: undefined });
});

test('a mission with nothing to send loses the mark of a failed sync with the next one', async () => {
  const { server, dispatch, resultOf } = await start([1]);
  dispatch(checkDeviceConnection(true));
  await pass(5);
  server.on(MISSION, refusal(401), 1);
  dispatch(retrySyncMission(1));
  await pass(5);
  expect(resultOf(1)).toMatchObject({ syncStatus: 'failed', dirty: false });
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(resultOf(1)).toMatchObject({ syncStatus: 'idle', syncError: undefined });
});

test.each([
  ['access was taken away', refusal(403), { syncStatus: 'idle', forBackup: true, forBackupMessage: NO_ACCESS }],
  ['no answer comes', silence, { syncStatus: 'failed', syncError: 'fetch_mission_by_id' }],
])('%s: no mark of a running sync stays', async (_, answer, expected) => {
  const { server, dispatch, resultOf } = await start([1]);
  server.on(MISSION, answer);
  dispatch(retrySyncMission(1));
  await pass(21);
  expect(resultOf(1)).toMatchObject(expected);
});

test('work that has waited in manual mode is sent when the user leaves it', async () => {
  const { dispatch, resultOf } = await start([1]);
  dispatch(updateIsAutoSync(false));
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(resultOf(1)?.dirty).toBe(true);
  dispatch(updateIsAutoSync(true));
  await pass(5);
  expect(resultOf(1)?.dirty).toBe(false);
});

const waiting = buildMessage({ status: MissionMessageType.REQUIRES_UPLOADING });

test.each<[string, Partial<MissionResult>, 'backup' | 'gone' | undefined]>([
  ['only looked at', { status: MissionStatus.READY_TO_FLY }, 'gone'],
  ['looked at, with a message that waits', { status: MissionStatus.READY_TO_FLY, discussions: [waiting] }, 'backup'],
  ['completed and sent', { status: MissionStatus.COMPLETED }, 'gone'],
  ['a draft with edits', { status: MissionStatus.DRAFT, dirty: true }, undefined],
])('what is told of a mission when access was taken away: %s', async (_, result, told) => {
  const { server, dispatch, select, resultOf } = await start([1]);
  server.on(MISSION, refusal(403));
  dispatch(updateMissionResult(buildMissionResult({ id: 1, ...result })));
  dispatch(selectMission(1));
  dispatch(retrySyncMission(1));
  await pass(5);
  expect(Boolean(resultOf(1)?.forBackup)).toBe(told === 'backup');
  expect(select(getCurrentMissionInList)).toBe(told === 'gone');
});

test('a refusal by a proxy does not cut the mission off', async () => {
  const { server, dispatch, resultOf } = await start([1]);
  server.on(MISSION, proxyRefusal(403), 1);
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(resultOf(1)).toMatchObject({ syncStatus: 'failed', dirty: true });
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(resultOf(1)?.dirty).toBe(false);
});

test('connection events during a sync neither cancel it nor begin another', async () => {
  const { server, dispatch, resultOf } = await start([1, 2]);
  server.on(MISSION, after(5000, buildMission({ id: 1, status: MissionStatus.FLYING })), 1);
  for (const isConnected of [true, false, true]) {
    dispatch(checkDeviceConnection(isConnected));
    await pass(1);
  }
  expect(server.calls.map(({ name, end }) => [name, end])).toEqual([['GET /mobileapi/user/missions/1', undefined]]);
  await pass(10);
  expect(server.calls[0]?.end).toBe(200);
  expect(server.asked('PUT')).toEqual([1, 2].map((id) => `PUT /mobileapi/user/missions/${id}/flying`));
  for (const id of [1, 2]) expect(resultOf(id)).toMatchObject({ syncStatus: 'idle', dirty: false });
});

test('work that could not be sent without a connection is sent when it is back', async () => {
  const { server, dispatch, resultOf } = await start([1]);
  server.on(MISSION, after(2000, lostReply), 1);
  dispatch(checkDeviceConnection(true));
  await pass(1);
  dispatch(checkDeviceConnection(false));
  await pass(5);
  expect(server.asked('PUT')).toEqual([]);
  dispatch(checkDeviceConnection(true));
  await pass(5);
  expect(server.asked('PUT')).toHaveLength(1);
  expect(resultOf(1)?.dirty).toBe(false);
});

test('slow photos hold up neither a refresh nor the sync of a mission', async () => {
  const { dispatch, select, resultOf } = await start([1]);
  const upload = jest.spyOn(fileTransfer, 'upload').mockImplementation(silence);
  const photo = { entityType: 'Mission', entityId: 1, name: 'Roof', path: '/roof.jpg', status: REQUIRES_UPLOADING };
  dispatch(storeAttachment([photo as StoredAttachment]));
  for (const _ of [1, 2, 3]) {
    dispatch(updatePullRefreshStatus(true));
    await pass(5);
    expect(select(getPullRefreshStatus)).toBe(false);
  }
  dispatch(retrySyncMission(1));
  await pass(5);
  expect(resultOf(1)).toMatchObject({ syncStatus: 'idle', dirty: false });
  expect(upload).toHaveBeenCalledTimes(1);
  upload.mockRestore();
});

describe.each([
  ['a reconnection', checkDeviceConnection(true)],
  ['a pull', updatePullRefreshStatus(true)],
  ['a retry', retrySyncMission(1)],
])('%s during a sync that hangs', (_, request) => {
  const askTwice = async (hangs: number) => {
    const phone = await start([1]);
    phone.server.on(MISSION, silence, hangs);
    for (const seconds of [5, 5]) {
      phone.dispatch(request);
      await pass(seconds);
    }
    return phone;
  };

  test('sends the work when that has timed out', async () => {
    const { resultOf } = await askTwice(1);
    await pass(15);
    expect(resultOf(1)).toMatchObject({ syncStatus: 'idle', dirty: false });
  });

  test('makes one more run, and no third', async () => {
    const { server } = await askTwice(9);
    await pass(60);
    expect(server.asked('missions/1')).toHaveLength(2);
  });

  test('is forgotten at a logout', async () => {
    const { server, dispatch } = await askTwice(1);
    dispatch(logoutRequested());
    await pass(15);
    expect(server.asked('missions/1')).toHaveLength(1);
  });
});

test('a tapped draft that the device no longer has ends its loading', async () => {
  const { dispatch, select } = await start([1]);
  dispatch(startLoadingDraftForPlanning('gone', 'gone'));
  expect(select(getPlanMissionStatusLoadingDraft)).toBe(true);
  await pass(1);
  expect(select(getPlanMissionStatusLoadingDraft)).toBe(false);
});
