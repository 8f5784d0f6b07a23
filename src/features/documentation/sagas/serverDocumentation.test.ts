import { range } from 'es-toolkit';
import { runSaga } from 'redux-saga';
import { getServerDocumentationLoading } from '@/features/asyncState/selectors';
import { logoutUser } from '@/features/login/actions';
import { updateMissions } from '@/features/missions/actions/list';
import { MissionStatus } from '@/features/missions/types';
import {
  updatePostedOfflineMissionCandidate,
  updateSelectedOfflineMissionWorkflowId,
} from '@/features/offlineMode/actions';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { buildMission, DEVICE_ID, minute } from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { after, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { fetchServerDocumentation } from '../actions';
import { getServerDocumentation } from '../selectors';
import { serverDocumentationRoot } from './root';
import { startFetchServerDocumentation } from './startFetchServerDocumentation';

const BATCH = 'GET /mobileapi/user/missions/documentation';
const SINGLE = 'GET /mobileapi/user/missions/*/documentation';
const U = '0f0e0d0c-0b0a-4908-8706-050403020100';
const steps = { 'pre-mission': { forms: [buildRequiredForm(61, [])], attachments: [] } };
const held = buildServerDocumentation();

const start = async (keys: (number | string)[]) => {
  const serverDocumentation = Object.fromEntries(keys.map((key) => [key, held]));
  const app = await startApp([serverDocumentationRoot], {
    ...signedIn,
    ServerDocumentationReducer: { serverDocumentation },
  });
  jest.useFakeTimers();
  const refresh = (ids: number[], keptIds?: number[]) =>
    app.dispatch(
      updateMissions(
        ids.map((id) => buildMission({ id })),
        DEVICE_ID,
        keptIds,
      ),
    );
  return { ...app, refresh, keys: () => Object.keys(app.select(getServerDocumentation)) };
};
afterEach(() => jest.useRealTimers());

test('a refresh fetches documentation in batches of five, and a failure does not stop the rest', async () => {
  const asked: number[][] = [];
  startFakeServer({
    [BATCH]: ({ query }: ServerCall) => {
      const ids = query.getAll('missionId').map(Number);
      asked.push(ids);
      if (ids.includes(6)) return refusal(500);
      const record = (missionId: number) =>
        buildServerDocumentation({ missionId, missionRequiredDocumentation: steps });
      return ids.map((id) =>
        id === 2 ? { missionId: 2, missionRequiredDocumentation: { flying: { forms: 1 } } } : record(id),
      );
    },
  });
  const app = await start([6, 50, 51, U]);
  app.refresh(range(1, 13), [51]);
  await pass(1);
  expect(asked).toEqual([range(1, 6), range(6, 11), [11, 12]]);
  expect(app.keys()).toEqual(['1', '3', '4', '5', '6', '11', '12', '51', U]);
  const fetched = app.select(getServerDocumentation)[12];
  expect(fetched?.missionRequiredDocumentation['pre-mission']?.forms[0]?.entity.localId).toBe(
    'pre-mission-Mission-1-61',
  );

  app.refresh([]);
  expect(app.keys()).toEqual([U]);
  expect(app.select(getServerDocumentationLoading)).toBe(false);
});

test('only documentation that may have changed is fetched again, first for the next missions', async () => {
  const asked: number[] = [];
  startFakeServer({
    [BATCH]: ({ query }: ServerCall) => {
      const ids = query.getAll('missionId').map(Number);
      asked.push(...ids);
      return ids.map((missionId) => buildServerDocumentation({ missionId }));
    },
  });
  const { dispatch } = await start([]);
  const { COMPLETED, DRAFT, FLYING, READY_TO_FLY } = MissionStatus;
  const inHours = (hours: number) => new Date(Date.now() + hours * 3600000).toISOString();
  const missions = [
    buildMission({ id: 1, status: COMPLETED, missionDate: inHours(-1) }),
    buildMission({ id: 2, status: DRAFT, missionDate: inHours(1) }),
    buildMission({ id: 3, status: READY_TO_FLY, missionDate: undefined }),
    buildMission({ id: 4, status: READY_TO_FLY, missionDate: inHours(72) }),
    buildMission({ id: 5, status: READY_TO_FLY, missionDate: inHours(-2) }),
    buildMission({ id: 6, status: FLYING, missionDate: inHours(-48) }),
  ];
  const refresh = async (changed: number[] = []) => {
    asked.length = 0;
    const list = missions.map((one) =>
      changed.includes(one.id as number) ? { ...one, modificationTime: minute(9) } : one,
    );
    dispatch(updateMissions(list, DEVICE_ID));
    await pass(1);
    return asked;
  };
  expect(await refresh()).toEqual([6, 5, 4, 3, 2, 1]);
  // Neither a draft's answers nor the organisation's checklists change a mission's time.
  expect(await refresh()).toEqual([5, 4, 3, 2]);
  expect(await refresh([1, 6])).toEqual([6, 5, 4, 3, 2, 1]);
});

test('forms that were requested before the office changed the mission do not replace newer ones', async () => {
  const withForms = buildServerDocumentation({ missionId: 42, missionRequiredDocumentation: steps });
  const server = startFakeServer({ [BATCH]: [held], [SINGLE]: after(5000, held) });
  const app = await start([]);
  app.refresh([42]);
  await pass(1);
  app.dispatch(fetchServerDocumentation(42));
  server.on(BATCH, [withForms]);
  app.dispatch(updateMissions([buildMission({ id: 42, modificationTime: minute(9) })], DEVICE_ID));
  await pass(6);
  expect(app.select(getServerDocumentation)[42]?.missionRequiredDocumentation).toHaveProperty('pre-mission');
});

test('documentation that arrives after a logout is not stored', async () => {
  startFakeServer({ [SINGLE]: after(500, held), [BATCH]: after(500, [held]) });
  const app = await start([]);
  app.dispatch(fetchServerDocumentation(42));
  app.refresh([42]);
  await pass(0.2);
  app.dispatch(logoutUser());
  await pass(1);
  expect(app.keys()).toEqual([]);
});

test.each([
  ['no reply', 42, silence, 'timeout'],
  ['a refusal', 42, refusal(500), 'other'],
  ['a portal’s reply', 42, { login: 'required' }, 'other'],
  ['a mission that the server does not know', U, refusal(500), null],
])('after %s, the stored documentation stays and the loading indicator ends', async (_, missionId, answer, outcome) => {
  startFakeServer({ [SINGLE]: answer });
  const app = await start([42]);
  const ending = runSaga({ ...app.store, onError: () => {} }, startFetchServerDocumentation, missionId)
    .toPromise()
    .catch(({ name }) => name);
  await pass(61);
  expect(await ending).toBe(outcome);
  expect(app.select(getServerDocumentation)).toEqual({ 42: held });
  expect(app.select(getServerDocumentationLoading)).toBe(false);
});

test('a mission planned offline gets the default RPA forms, and keeps them under its server id', async () => {
  const app = await start([77]);
  const workflow = {
    rpaTypeWorkflowVersionIds: { 0: 190, 1: 191 },
    rpaTypeWorkflowVersionMap: { 190: steps, 191: {} },
  } as unknown as WorkflowRequiredDocumentation;
  app.dispatch(updateSelectedOfflineMissionWorkflowId(workflow, U, [1, 2]));
  const move = updatePostedOfflineMissionCandidate(U, buildMission({ id: 77 }), DEVICE_ID);
  app.dispatch(move);
  app.dispatch(move);
  expect(app.keys()).toEqual(['77']);
  expect(app.select(getServerDocumentation)[77]?.rpaModelRequiredDocumentation).toEqual({ 1: {}, 2: steps });
});
