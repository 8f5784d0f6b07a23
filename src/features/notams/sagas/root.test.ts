import { call, takeEvery } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { checkDeviceConnection } from '@/features/device/actions';
import { userChanged } from '@/features/login/actions';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { refreshMissionList, retrySyncMission, updateSingleMission } from '@/features/missions/actions/list';
import { postMissionData, updateMissionDirty } from '@/features/missions/actions/sync';
import { getMissionById } from '@/features/missions/selectors/list';
import { MissionStatus } from '@/features/missions/types';
import type { Watcher } from '@/store/sagas/startWatchers';
import { buildMission, buildMissionResult } from '@/testing/builders';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { FLYING, LIST } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { changeMissionNotam } from '../actions';
import { getNotamRows } from '../selectors';
import type { MissionNotam, NotamId } from '../types';
import { missionNotamsRoot } from './root';
import { sendMissionUpdate } from './sendMissionUpdate';

const ADD = 'POST /mobileapi/user/missions/1/notams';
const RELOAD = 'GET /mobileapi/user/missions/1';
const UPDATE = 'PUT /mobileapi/user/missionPlanning/1';
const [A, B] = ['A1', 'B2'].map((id) => ({ id, location: 'YBBB', fir: 'YBBB' })) as [NotamId, NotamId];

function* saving() {
  yield* takeEvery('save', function* () {
    yield* call(sendMissionUpdate, 1, {} as never, yield* call(getRequestHeaders));
  });
}

const start = async (others: Watcher[] = []) => {
  const notams: MissionNotam[] = [];
  const add = ({ body }: ServerCall) => notams.push({ ...(body as NotamId), completeMessage: '' }) && notams;
  const server = startFakeServer({
    [ADD]: after(1000, add),
    [LIST]: () => [buildMission({ notams })],
    [RELOAD]: () => buildMission({ notams }),
    [FLYING]: () => buildMission({ notams }),
    [UPDATE]: buildMission(),
  });
  const app = await startApp([missionNotamsRoot, saving, ...others], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission({ notams: [] })] },
    MissionResultsReducer: { missionResults: [buildMissionResult({ status: MissionStatus.FLYING })] },
  });
  jest.useFakeTimers();
  return {
    ...app,
    server,
    arrive: add,
    add: (notam: NotamId) => app.dispatch(changeMissionNotam(1, 'add', notam)),
    rows: () => Object.values(app.select(getNotamRows)).map(({ status, failure }) => failure ?? status),
  };
};

afterEach(() => jest.useRealTimers());

test('changes are sent one by one; an update waits for them and includes their NOTAMs', async () => {
  const { add, rows, server, dispatch } = await start();
  add(A);
  add(B);
  dispatch({ type: 'save' });
  await pass(0.5);
  expect([rows(), server.asked()]).toEqual([['busy', 'busy'], [ADD]]);
  await pass(1);
  expect([rows(), server.asked()]).toEqual([
    ['settling', 'busy'],
    [ADD, ADD],
  ]);
  await pass(2);
  expect([rows(), server.asked()]).toEqual([[], [ADD, ADD, UPDATE]]);
  expect(server.calls[2]?.body).toEqual({ notams: [A, B] });
});

test('changes and updates wait for each other, but for 30 seconds at most', async () => {
  const { add, server, dispatch } = await start();
  server.on(UPDATE, silence).on(ADD, silence);
  dispatch({ type: 'save' });
  await pass(1);
  add(A);
  await pass(29);
  dispatch({ type: 'save' });
  expect(server.asked()).toEqual([UPDATE]);
  await pass(28);
  expect(server.asked()).toEqual([UPDATE, ADD]);
  await pass(3);
  expect(server.asked()).toEqual([UPDATE, ADD, UPDATE]);
});

test.each([
  ['no login', refusal(422, '', { code: 'NOT_SETUP', fields: { id: {} } }), 'CREDENTIALS'],
  ['a refused field', refusal(422, '', { fields: { id: {} } }), 'INVALID_REQUEST'],
  ['a refusal', refusal(422), 'REJECTED'],
  ['an unknown NOTAM', refusal(404), 'NOT_FOUND'],
  ['a fault of the server', refusal(500), 'SERVER'],
  ['silence', silence, 'NO_RESPONSE'],
  ["a portal's page", () => '<html>Sign in</html>', 'NO_RESPONSE'],
])('%s fails the row, and the next change is sent', async (_, answer, failure) => {
  const { add, rows, server, select } = await start();
  server.on(ADD, answer, 1);
  add(A);
  add(B);
  await pass(63);
  expect(rows()).toEqual([failure]);
  expect(select((state) => getMissionById(state, 1))?.notams).toMatchObject([B]);
});

test('a change that has arrived without a reply succeeds, and is not sent again', async () => {
  const { add, arrive, rows, server } = await start();
  server.on(ADD, (request) => arrive(request) && lostReply);
  add(A);
  await pass(1);
  expect(rows()).toEqual([]);
  add(A);
  await pass(1);
  expect([rows(), server.asked()]).toEqual([[], [ADD, RELOAD]]);
});

test.each([
  ['refresh', LIST, [refreshMissionList()]],
  ['look at the mission', RELOAD, [retrySyncMission(1)]],
  ['post', FLYING, [updateMissionDirty(1, true), postMissionData(1)]],
])('a %s that began earlier does not remove a NOTAM that has been added since', async (_, route, asking) => {
  const { add, dispatch, select, server } = await start([missionSyncRoot]);
  const before = buildMission({ notams: [] });
  server.on(route, after(4000, route === LIST ? [before] : before), 1);
  for (const action of asking) dispatch(action);
  await pass(1);
  add(A);
  await pass(3.5);
  expect(select((state) => getMissionById(state, 1))?.notams).toMatchObject([A]);
});

test('a NOTAM added by the office is kept, even if the mission was stored again during its fetch', async () => {
  const { dispatch, select, server } = await start([missionSyncRoot]);
  server.on(RELOAD, after(4000, buildMission({ notams: [{ ...B, completeMessage: '' }] })), 1);
  dispatch(retrySyncMission(1));
  await pass(1);
  dispatch(updateSingleMission(buildMission({ notams: [] })));
  await pass(3.5);
  expect(select((state) => getMissionById(state, 1))?.notams).toMatchObject([B]);
});

test('offline nothing is sent', async () => {
  const { add, rows, server, dispatch } = await start();
  dispatch(checkDeviceConnection(false));
  add(A);
  await pass(1);
  expect([rows(), server.asked()]).toEqual([['NO_RESPONSE'], []]);
});

test('a change of user stops the queue, and the next user gets a new one', async () => {
  const { add, rows, server, dispatch } = await start();
  add(A);
  add(B);
  await pass(0.5);
  dispatch(userChanged());
  await pass(5);
  expect([rows(), server.calls.map(({ end }) => end)]).toEqual([[], ['aborted']]);
  add(B);
  await pass(0.5);
  expect(server.asked()).toEqual([ADD, ADD]);
});
