import { call, takeEvery } from 'typed-redux-saga';
import { getPlanMissionOrgStatuses } from '@/features/asyncState/selectors';
import { logoutRequested } from '@/features/login/actions';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { changeOrganisation, pilotChangesOrganisation } from '@/features/missions/actions/list';
import { getMissionsUpdatedAt, getOrgList } from '@/features/missions/selectors/list';
import {
  setMissionPlanningOrgStatus,
  syncCurrentOrg,
  syncCurrentOrgDone,
} from '@/features/planMission/actions/organisation';
import { buildOrganisation } from '@/testing/builders';
import { after, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { planningSyncWatchers } from '../root';
import { syncOrgOfOpenedMission } from './syncOrgOfOpenedMission';

const PLANNING = 'GET /mobileapi/user/missionPlanning';
const ORGANISATIONS = 'GET /mobileapi/user/organisations';
const LIST = 'GET /mobileapi/user/missions';

const start = async (isConnected = true) => {
  const server = startFakeServer({ [PLANNING]: [{ organisationId: 5 }], [LIST]: [] });
  const ends: unknown[] = [];
  const phone = await startApp(
    [
      missionSyncRoot,
      planningSyncWatchers,
      function* () {
        yield* takeEvery(syncCurrentOrgDone, ({ payload }) => {
          ends.push(payload);
        });
        yield* takeEvery('test/open_mission', function* () {
          yield* call(syncOrgOfOpenedMission, 5);
        });
      },
    ],
    { ...signedIn, NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected } },
  );
  jest.useFakeTimers();
  return { server, ends, ...phone };
};

afterEach(() => {
  jest.useRealTimers();
});

test('a request during a running sync waits for that sync', async () => {
  const { server, ends, dispatch } = await start();
  server.on(PLANNING, after(1000, [{ organisationId: 5 }]));
  for (const reason of ['manual', 'manual', 'openMission', 'launchInPlanning'] as const)
    dispatch(syncCurrentOrg(5, reason));
  await pass(5);
  expect(server.asked()).toEqual([PLANNING, LIST]);
  expect(ends).toEqual([{ orgId: 5, synced: true }]);
});

test.each([
  ['offline, when the user asks', false, 5, 'manual', []],
  ['without an organisation', true, null, 'launchInPlanning', [LIST]],
  ['soon after the last sync', true, 5, 'launchInPlanning', [LIST]],
  ['soon after the last sync, when the user asks', true, 5, 'manual', [PLANNING, LIST]],
  ['on a switch with nothing to send', true, 5, 'orgSwitch', []],
] as const)('%s', async (_, isConnected, orgId, reason, asked) => {
  const { server, ends, dispatch } = await start(isConnected);
  dispatch(setMissionPlanningOrgStatus(5, 'success', null, null, new Date().toISOString()));
  dispatch(syncCurrentOrg(orgId, reason));
  await pass(10);
  expect(server.asked()).toEqual(asked);
  expect(ends).toEqual([{ orgId, synced: asked.includes(PLANNING as never) }]);
});

test('a request to sync an unknown organisation fetches the organisations', async () => {
  const { server, ends, dispatch, select } = await start();
  server.on(ORGANISATIONS, [buildOrganisation(), buildOrganisation({ id: 6 })]);
  dispatch(syncCurrentOrg(6, 'manual'));
  await pass(5);
  expect(server.asked()).toContain(ORGANISATIONS);
  expect(select(getOrgList)).toHaveLength(2);
  expect(ends).toEqual([{ orgId: 6, synced: false }]);
});

test('a server that does not answer delays the mission list only for a minute', async () => {
  const { server, ends, dispatch, select } = await start();
  server.on(PLANNING, silence);
  dispatch(syncCurrentOrg(5, 'manual'));
  await pass(62);
  expect(select(getMissionsUpdatedAt)).not.toBeNull();
  expect(ends).toEqual([{ orgId: 5, synced: false }]);
  expect(select(getPlanMissionOrgStatuses)[5]?.status).toBe('error');
});

test('a logout ends the sync', async () => {
  const { server, ends, dispatch } = await start();
  server.on(PLANNING, silence, 1);
  dispatch(syncCurrentOrg(5, 'manual'));
  await pass(1);
  dispatch(logoutRequested());
  await pass(1);
  expect(server.calls.map(({ end }) => end)).toEqual(['aborted']);
  expect(ends).toEqual([{ orgId: 5, synced: false }]);
});

test('an organisation is synced when the pilot switches to it or opens a mission of it', async () => {
  const { server, ends, dispatch } = await start();
  dispatch(changeOrganisation(5, null));
  await pass(1);
  expect(server.calls).toEqual([]);
  dispatch(pilotChangesOrganisation(5, null));
  await pass(1);
  expect(server.asked()).toEqual([PLANNING]);
  expect(ends).toHaveLength(1);
  dispatch(setMissionPlanningOrgStatus(5, 'success', null, null, '2026-01-01T00:00:00Z'));
  dispatch({ type: 'test/open_mission' });
  await pass(1);
  expect(server.asked()).toEqual([PLANNING, PLANNING]);
  expect(ends).toHaveLength(1);
});
