import { planningSyncFlags } from '@/core/constants/planningSync';
import { setOrgLoadingIds } from '@/features/asyncState/actions';
import {
  getOrgDetailsLoadingIds,
  getPlanMissionOrgStatuses,
  getPlanMissionStatus,
} from '@/features/asyncState/selectors';
import { logoutUser, updateAuthentications } from '@/features/login/actions';
import { pilotChangesOrganisation, updateOrganisations } from '@/features/missions/actions/list';
import {
  clearMissionPlanningError,
  fetchMissionPlanningDetails,
  fetchMissionPlanningDetailsForOrg,
  setMissionPlanningOrgStatus,
} from '@/features/planMission/actions/organisation';
import { getMissionPlanningDetails } from '@/features/planMission/selectors';
import { buildOrganisation } from '@/testing/builders';
import { refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { planningSyncWatchers } from '../root';

const PLANNING = 'GET /mobileapi/user/missionPlanning';

/** The organisations that each planning request named; a request for all names none. */
const idsOf = (calls: ServerCall[]) => calls.map(({ query }) => query.getAll('organisationId').map(Number));

const session = (isAuthenticated: boolean) => ({ isAuthenticated, accessTokenExpirationDate: '' });

const start = async (count: number, brokenIds: number[] = [], selected: number | null = 1) => {
  const organisations = Array.from({ length: count }, (_, i) => buildOrganisation({ id: i + 1, name: `Org ${i + 1}` }));
  const server = startFakeServer({
    [PLANNING]: ({ query }) => {
      const ids = query.getAll('organisationId').map(Number);
      const isBroken = brokenIds.length > 0 && (ids.length === 0 || ids.some((id) => brokenIds.includes(id)));
      const served = ids.length > 0 ? ids : organisations.map(({ id }) => id);
      return isBroken
        ? refusal(500, 'The planning data is damaged')
        : served.map((organisationId) => ({ organisationId }));
    },
  });
  const phone = await startApp([planningSyncWatchers], {
    ...signedIn,
    AuthReducer: { ...signedIn.AuthReducer, authentications: session(true) },
    MissionListReducer: { organisationList: organisations, orgSelected: selected },
  });
  jest.useFakeTimers();
  const failedIds = () =>
    Object.entries(phone.select(getPlanMissionOrgStatuses)).flatMap(([id, { status }]) =>
      status === 'error' ? [Number(id)] : [],
    );
  return { server, organisations, failedIds, ...phone };
};

afterEach(() => {
  window.device.network.setOffline(false);
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('if one of thirteen organisations is broken, the others still get their planning data', async () => {
  const { server, organisations, dispatch, select, failedIds } = await start(13, [7]);
  dispatch(updateOrganisations(organisations, 'device-1'));
  await pass(10);
  const sweep = [[], [1], [2, 3, 4, 5, 6], [7, 8, 9, 10, 11], [12, 13], [7, 8, 9], [7, 8], [7], [8], [9], [10, 11]];
  expect(idsOf(server.calls)).toEqual(sweep);
  expect(failedIds()).toEqual([7]);
  expect(select(getPlanMissionOrgStatuses)[7]).toMatchObject({
    error: { status: 500, message: 'The planning data is damaged' },
    failedSteps: ['planningDetails'],
    failedWhileOffline: false,
  });
  expect(select(getMissionPlanningDetails)).toHaveLength(12);

  dispatch(pilotChangesOrganisation(7, 1));
  await pass(5);
  dispatch(clearMissionPlanningError(7));
  dispatch(fetchMissionPlanningDetailsForOrg(7));
  await pass(5);
  expect(idsOf(server.calls).slice(sweep.length)).toEqual([[7], [7]]);
  expect(failedIds()).toEqual([7]);
});

test('several requests during a sweep lead to one more sweep, and one by the user takes precedence', async () => {
  const { server, dispatch } = await start(2);
  dispatch(fetchMissionPlanningDetails());
  for (const manual of [false, true, false]) dispatch(fetchMissionPlanningDetails(manual));
  await pass(5);
  expect(idsOf(server.calls)).toEqual([[], []]); // an automatic sweep would have requested nothing
});

test('a sweep soon after another one fetches only what has failed or is old', async () => {
  const { server, dispatch, select } = await start(4);
  const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();
  dispatch(setMissionPlanningOrgStatus(1, 'success', null, null, minutesAgo(0.5)));
  dispatch(setMissionPlanningOrgStatus(2, 'success', null, null, minutesAgo(5)));
  dispatch(setMissionPlanningOrgStatus(3, 'success', null, null, minutesAgo(0.5)));
  dispatch(setMissionPlanningOrgStatus(4, 'success', null, null, minutesAgo(0.5)));
  dispatch(setMissionPlanningOrgStatus(4, 'error'));
  dispatch(fetchMissionPlanningDetails());
  expect(select(getOrgDetailsLoadingIds)).toEqual([2, 4]);
  await pass(5);
  expect(idsOf(server.calls)).toEqual([[2, 4]]);
  dispatch(fetchMissionPlanningDetails());
  await pass(5);
  expect(server.calls).toHaveLength(1);
  dispatch(fetchMissionPlanningDetails(true));
  await pass(5);
  expect(idsOf(server.calls).slice(1)).toEqual([[]]);
});

test('25 organisations are requested in groups of ten, which are not split while the device is offline', async () => {
  const { server, dispatch, failedIds } = await start(25, [3], null);
  window.device.network.setOffline(true);
  dispatch(fetchMissionPlanningDetails());
  await pass(10);
  expect(idsOf(server.calls).map((ids) => ids.length)).toEqual([0, 10, 10, 5]);
  expect(failedIds()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
});

test('a server that does not answer leaves nothing loading', async () => {
  const { server, dispatch, select } = await start(3);
  server.on(PLANNING, silence);
  dispatch(fetchMissionPlanningDetails());
  await pass(60 + 60 + 20 * 3 + 5);
  expect(server.calls.map(({ end }) => end)).toEqual(Array(5).fill('aborted'));
  const error = { message: 'Get mission planning details timeout' };
  for (const id of [1, 2, 3]) expect(select(getPlanMissionOrgStatuses)[id]).toMatchObject({ status: 'error', error });
  expect(select((state) => state.AsyncStateReducer.orgDetails)).toEqual({
    loading: false,
    backgroundLoading: false,
    loadingOrgIds: [],
  });
  expect(select(getPlanMissionStatus).loading).toBe(false);
});

test('a logout ends the sweep and what was to follow it', async () => {
  const { server, dispatch, select } = await start(13, [7]);
  dispatch(fetchMissionPlanningDetails());
  await pass(0.3);
  dispatch(fetchMissionPlanningDetails(true));
  server.on(PLANNING, silence);
  await pass(0.3);
  dispatch(logoutUser());
  const { length } = server.calls;
  await pass(60);
  expect(server.calls).toHaveLength(length);
  expect(server.calls.at(-1)?.end).toBe('aborted');
  expect(select(getPlanMissionOrgStatuses)).toEqual({});
  expect(select(getOrgDetailsLoadingIds)).toEqual([]);
});

test('if the session is lost during a sweep, the remaining organisations are marked as failed', async () => {
  const { dispatch, select, failedIds } = await start(4);
  dispatch(fetchMissionPlanningDetails());
  dispatch(updateAuthentications(session(false)));
  await pass(5);
  expect(failedIds()).toEqual([2, 3, 4]);
  expect(select(getPlanMissionOrgStatuses)[4]?.error?.message).toBe('Authentication lost during sync');
});

describe('a retry of an organisation that a sweep still has to serve', () => {
  test('is left to the sweep', async () => {
    const { server, dispatch, select } = await start(3);
    dispatch(fetchMissionPlanningDetails());
    dispatch(fetchMissionPlanningDetailsForOrg(3));
    expect(select(getPlanMissionOrgStatuses)[3]?.status).toBe('loading');
    await pass(5);
    expect(idsOf(server.calls)).toEqual([[]]);
    expect(select(getPlanMissionOrgStatuses)[3]?.status).toBe('success');
  });

  test('runs itself when the sweep does not', async () => {
    const { server, dispatch, select } = await start(3);
    dispatch(setOrgLoadingIds([3]));
    dispatch(fetchMissionPlanningDetailsForOrg(3));
    await pass(1);
    expect(server.calls).toEqual([]);
    dispatch(setOrgLoadingIds([]));
    await pass(1);
    expect(idsOf(server.calls)).toEqual([[3]]);
    expect(select(getPlanMissionOrgStatuses)[3]?.status).toBe('success');
  });
});

test('the steps that are exempt run for every organisation of a throttled sweep', async () => {
  const { server, dispatch } = await start(3);
  jest.replaceProperty(planningSyncFlags, 'throttleExemptSteps', {
    ...planningSyncFlags.throttleExemptSteps,
    planningDetails: true,
  });
  for (const id of [1, 2, 3])
    dispatch(setMissionPlanningOrgStatus(id, 'success', null, null, new Date().toISOString()));
  dispatch(fetchMissionPlanningDetails());
  await pass(5);
  expect(idsOf(server.calls)).toEqual([[2, 3]]);
});
