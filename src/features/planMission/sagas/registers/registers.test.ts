import { delay, range } from 'es-toolkit';
import { getAccessToken, setAccessToken, setRefreshToken } from '@/core/tokens';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { checkDeviceConnection } from '@/features/device/actions';
import { logoutUser, updateAuthentications } from '@/features/login/actions';
import { oidc } from '@/platform/oidc';
import { buildCraft } from '@/testing/builders';
import { buildPlanningDetails, PILOT, SPOTTER } from '@/testing/buildPlanningDetails';
import { after, refusal, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { recalculateWorkflow } from '../../actions/draft';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { getRegisters, getRegistersForSelectedOrg, getRpaRegisterStatuses } from '../../selectors';
import {
  INITIAL_NEW_MISSION_DETAILS,
  type NewMissionDetails,
  type RegisterFetchOptions,
  RegisterFetchScope as Scope,
} from '../../types';
import { planMissionRoot } from '../root';

const RPAS = 'GET /mobileapi/organisationAuthorities/rpaRegisterStatuses';
const PEOPLE = 'GET /mobileapi/organisationAuthorities/personnelRegisterStatuses';
const MISSION = 'GET /mobileapi/organisationAuthorities/personnelMissionRegisterStatuses';
const blocked = (entityId: number) => ({ entityId, registerStatus: 'SUSPENDED', enforcementOutcome: 'BLOCK' });

const start = async (draft: Partial<NewMissionDetails> = {}, isConnected = true) => {
  const server = startFakeServer({
    [RPAS]: ({ query }) => query.getAll('rpaId').map((id) => blocked(Number(id))),
    [PEOPLE]: [blocked(7)],
    [MISSION]: [null, { entityId: 7, registerStatusGroupList: null }],
  });
  const workflow = { id: 1, workflowId: 1, workflowName: 'Standard', expired: false };
  const app = await startApp([planMissionRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected },
    PlanMissionReducer: {
      missionPlanningDetails: [
        buildPlanningDetails({
          aircrafts: [buildCraft({ id: 21 })],
          missionWorkflows: [
            { ...workflow, delegatedAuthorityId: 3, additionalAuthorityIds: [4] },
            { ...workflow, id: 2 },
          ],
        }),
      ],
      newMissionDetails: {
        ...INITIAL_NEW_MISSION_DETAILS,
        missionWorkflowVersionId: 1,
        craftIds: [null, 21, 99],
        missionCrew: [
          { personId: 7, missionRoleId: PILOT.id },
          { personId: 8, missionRoleId: SPOTTER.id },
        ],
        ...draft,
      },
    },
  });
  jest.useFakeTimers();
  const ask = async (options?: RegisterFetchOptions, wait = 500) => {
    app.dispatch(initiateFetchRegisterStatuses(options));
    await jest.advanceTimersByTimeAsync(wait);
  };
  return { ...app, server, ask };
};

afterEach(() => jest.useRealTimers());

test('several requests in a row lead to one fetch, for the pilots and known RPAs of the last request', async () => {
  const { ask, server, select } = await start();
  await ask({ scope: Scope.RPA }, 200);
  await ask({ scope: Scope.PERSONNEL_MISSION, missionCrew: [{ personId: 9, missionRoleId: PILOT.id }] }, 400);
  expect([server.calls, select(getPlanMissionLoadingRegisters)]).toEqual([[], true]);
  await jest.advanceTimersByTimeAsync(100);
  expect(server.calls.map(({ name }) => name)).toEqual([MISSION]);
  expect(['authorityId', 'personId', 'rpaId'].map((key) => server.calls[0]?.query.getAll(key))).toEqual([
    ['3', '4'],
    ['7', '9'],
    ['21'],
  ]);
  expect(select(getPlanMissionLoadingRegisters)).toBe(false);
  expect(select(getRegistersForSelectedOrg)?.personnelMissionRegisterStatuses).toEqual([
    { entityId: 7, registerStatusGroupList: [] },
  ]);
});

test('a plan that has been open for hours renews the token before it asks', async () => {
  const { ask, server, dispatch } = await start();
  await Promise.all([setAccessToken('old'), setRefreshToken('refresh')]);
  dispatch(updateAuthentications({ isAuthenticated: true, accessTokenExpirationDate: '2026-01-01T00:00:00Z' }));
  const renewed = { accessToken: 'new', refreshToken: 'next', idToken: '', accessTokenExpirationDate: '' };
  jest.spyOn(oidc, 'refresh').mockImplementation(() => delay(2000).then(() => renewed));
  server.on(MISSION, async () => ((await getAccessToken()) === 'new' ? [blocked(7)] : refusal(401)));
  await ask({ scope: Scope.PERSONNEL_MISSION });
  await pass(5);
  expect(server.calls).toMatchObject([{ name: MISSION, end: 200 }]);
});

test("a request for RPAs that cancels an earlier one also fetches the pilots' statuses", async () => {
  const { ask, server, select } = await start();
  server.on(MISSION, after(3000, [blocked(7)]));
  await ask({ forceRefetch: true }, 1000);
  await ask({ scope: Scope.RPA, rpaIds: [21, 22] }, 4000);
  expect(select(getRegistersForSelectedOrg)).toMatchObject({
    personnelMissionRegisterStatuses: [blocked(7)],
    rpaRegisterStatuses: [blocked(21), blocked(22)],
  });
});

test.each([
  ['offline', {}, false],
  ['under a workflow without authorities', { missionWorkflowVersionId: 2 }, true],
  ['without a pilot', { missionCrew: [] }, true],
])('nothing is fetched %s', async (_, draft, isConnected) => {
  const { ask, server, select } = await start(draft, isConnected);
  await ask();
  expect([server.calls, select(getPlanMissionLoadingRegisters)]).toEqual([[], false]);
});

test('only unknown RPAs are asked about, and the others keep their statuses', async () => {
  const { ask, server, select } = await start();
  await ask({ scope: Scope.RPA });
  await ask({ scope: Scope.RPA, rpaIds: [21, 22] });
  expect(server.calls.map(({ query }) => query.getAll('rpaId'))).toEqual([['21'], ['22']]);
  expect(select(getRpaRegisterStatuses)).toEqual([blocked(21), blocked(22)]);
});

test('the statuses of a large fleet are fetched, although servers refuse long addresses', async () => {
  const { ask, server, select } = await start();
  const rpaIds = range(10_001, 10_201);
  server.on(RPAS, ({ query }) =>
    `${query}`.length > 2000 ? refusal(431) : query.getAll('rpaId').map((id) => blocked(Number(id))),
  );
  await ask({ scope: Scope.RPA, rpaIds });
  expect(select(getRpaRegisterStatuses)).toEqual(rpaIds.map(blocked));
});

test.each([refusal(500), { portal: true }, null])(
  'a failed fetch keeps the old statuses and marks the error',
  async (reply) => {
    const { ask, server, select } = await start();
    await ask();
    server.on(RPAS, reply);
    await ask({ forceRefetch: true });
    expect(select(getRegistersForSelectedOrg)).toMatchObject({
      rpaRegisterStatuses: [blocked(21)],
      rpaRegisterFetchError: true,
      personnelRegisterFetchError: false,
    });
  },
);

test.each([true, false])(
  'a workflow without registers removes the statuses of the previous one if the app is connected: %s',
  async (isConnected) => {
    const { ask, dispatch, select } = await start();
    await ask();
    dispatch(checkDeviceConnection(isConnected));
    dispatch(recalculateWorkflow(2));
    // Without a connection the statuses stay, since they could not be fetched again for the previous workflow.
    expect(select(getRpaRegisterStatuses)).toEqual(isConnected ? [] : [blocked(21)]);
  },
);

test.each([
  ['the logout', logoutUser()],
  ['the choice of a workflow without registers', recalculateWorkflow(2)],
])('a reply after %s is not stored', async (_, action) => {
  const { ask, server, select, dispatch } = await start();
  server.on(RPAS, after(1000, [blocked(21)]));
  await ask({ scope: Scope.RPA });
  dispatch(action);
  await jest.advanceTimersByTimeAsync(2000);
  expect([select(getRegisters), select(getPlanMissionLoadingRegisters)]).toEqual([[], false]);
});
