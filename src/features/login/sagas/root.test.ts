import { waitFor } from '@testing-library/react';
import { call, put, takeEvery } from 'typed-redux-saga';
import { deleteAuthTokens, setAccessToken, setRefreshToken } from '@/core/tokens';
import { markLaunchSyncDone } from '@/features/missionSync/rules/launchSync';
import { initialPlanMissionState } from '@/features/planMission/types';
import * as navigation from '@/navigation/service/navigation';
import { refusal, startFakeServer } from '@/testing/fakeServer';
import { signedIn, startApp } from '@/testing/startApp';
import { postUserGenericCredentials } from '../actions';
import { getAuthUser, getGenericCredentialsLogs, getLastRefreshedAppVersion } from '../selectors';
import type { AuthenticatedUser } from '../types';
import { loginRoot } from './root';
import { doVerifyStoredTokens } from './verification/doVerifyStoredTokens';

const valid = { isAuthenticated: true, accessTokenExpirationDate: '2036-01-01T00:00:00Z' };
const notamAccess = { available: true, integration: 'briefing', credentialsConfigured: false };
const authority = { id: 2, name: 'Authority' };
const user: AuthenticatedUser = {
  ...signedIn.AuthReducer.user,
  personalOrganisationId: 5,
  defaultOrganisationId: 5,
  activeJurisdictions: [
    {
      ...{ id: 1, name: 'Australia', enabled: true, identifier: 'AU', notamAccess, usersIdentifier: null },
      ...{ ansp: authority, caa: authority, atsb: authority },
    },
  ],
};
const AuthReducer = { user, authentications: valid };

const start = async (slices: Parameters<typeof startApp>[1] = {}) => {
  const actions: { type: string; payload?: unknown }[] = [];
  const phone = await startApp(
    [
      function* () {
        yield* takeEvery('*', (action) => {
          actions.push(action);
        });
      },
      loginRoot,
      function* () {
        yield* takeEvery('check', function* () {
          yield* call(doVerifyStoredTokens);
          yield* put({ type: 'checked' });
        });
      },
    ],
    { ...signedIn, AuthReducer, ...slices },
  );
  const types = () => actions.map(({ type }) => type);
  await waitFor(() => expect(types()).toContain('auth_startup_complete'));
  const check = async () => {
    actions.length = 0;
    phone.dispatch({ type: 'check' });
    await waitFor(() => expect(types()).toContain('checked'));
    return types().filter((type) => /^(check_connection|refresh_miss|planMission)/.test(type));
  };
  return { ...phone, types, check };
};

const server = startFakeServer();
const state = jest.spyOn(navigation, 'getNavigationState');
const show = (...names: string[]) => {
  const routes = names.map((name) => ({ name }));
  state.mockReturnValue({ index: names.length - 1, routes } as ReturnType<typeof navigation.getNavigationState>);
};

beforeEach(async () => {
  show();
  await setAccessToken('access');
  await setRefreshToken('refresh');
  server.on('QUERY findCurrentUser', { findCurrentUser: user });
});

const manual = { SystemSettingsReducer: { isAutoSync: false } };
const { newMissionDetails } = initialPlanMissionState;
const planning = { PlanMissionReducer: { newMissionDetails: { ...newMissionDetails, organisationId: 5 } } };

test.each([
  ['a running mission', ['home', 'missionDetail'], {}, false, 'check_connection'],
  ['the mission list', ['home'], {}, false, 'refresh_missions'],
  ['the mission list after the first sync', ['home'], {}, true, 'refresh_mission_list'],
  ['the mission list in manual sync', ['home'], manual, false, undefined],
  ['the planning', ['home', 'planMission'], planning, false, 'planMission/sync_current_org'],
  ['the planning after the first sync', ['home', 'planMission'], planning, true, 'refresh_mission_list'],
  ['no such screen', ['settings'], {}, false, undefined],
])(
  'for %s the check of the tokens requests the data that is needed there',
  async (_, routes, slices, isSynced, expected) => {
    const { check } = await start(slices);
    if (isSynced) markLaunchSyncDone();
    show(...routes);
    expect(await check()).toEqual(expected ? [expected] : []);
  },
);

test('without tokens the user is asked to verify the login', async () => {
  await deleteAuthTokens();
  const { types } = await start();
  expect(types()).toContain('nav_to_interaction_view');
});

test("after an update of the app the user's record is fetched once", async () => {
  server.on('QUERY findCurrentUser', { findCurrentUser: { ...user, firstName: 'Adele' } });
  const { check, select } = await start();
  await waitFor(() => expect(select(getLastRefreshedAppVersion)).toMatch(/^[\d.]+ \(\d+\)$/));
  expect(select(getAuthUser)?.firstName).toBe('Adele');
  const asked = server.asked('findCurrentUser').length;
  await check();
  expect(server.asked('findCurrentUser')).toHaveLength(asked);
});

test('credentials for a NOTAM provider are recorded as refused or as configured', async () => {
  const { dispatch, select } = await start();
  server.on('POST /mobileapi/user/credentials', refusal(400), 1);
  dispatch(postUserGenericCredentials('ada', 'wrong', 'briefing'));
  const refused = [{ integration: 'briefing', message: 'INVALID_CREDENTIALS' }];
  await waitFor(() => expect(select(getGenericCredentialsLogs)).toEqual(refused));

  server.on('POST /mobileapi/user/credentials', {});
  dispatch(postUserGenericCredentials('ada', 'right', 'briefing'));
  await waitFor(() => expect(select(getGenericCredentialsLogs)).toEqual([]));
  expect(select(getAuthUser)?.activeJurisdictions?.[0]?.notamAccess?.credentialsConfigured).toBe(true);
});
