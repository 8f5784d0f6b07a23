import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { takeEvery } from 'typed-redux-saga';
import {
  deleteAuthTokens,
  getAccessToken,
  getExternalAirspaceAccessToken,
  setAccessToken,
  setExternalAirspaceAccessToken,
  setRefreshToken,
} from '@/core/tokens';
import { updateOrganisations } from '@/features/missions/actions/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { initialMissionResultsState, MissionStatus } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { AppContent } from '@/navigation/AppContent';
import { getNavigationHistory, navigate } from '@/navigation/service/navigation';
import { oidc } from '@/platform/oidc';
import type { TokenSet } from '@/platform/oidc/types';
import { buildMissionResult, buildOrganisation } from '@/testing/builders';
import { refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { signedIn, startApp } from '@/testing/startApp';
import { logoutUser, navToInteractionView } from './actions';
import { loginRoot, verificationRoot } from './sagas/root';
import { getAuthentications, getAuthUser, getIfOnVerify, getLastLoginUser, getLoginUserList } from './selectors';

const mockScreen = () => <Text>other</Text>;
// The screens of other features ask for data of their own.
jest.mock('@/navigation/screens', () => {
  const { ROUTES } = jest.requireActual('@/navigation/service/routes');
  const plain = (names: string[]) => Object.fromEntries(names.map((name) => [name, () => mockScreen]));
  return {
    mainScreens: plain(ROUTES.mainStack),
    incidentReportScreens: plain(ROUTES.incidentReportProcess),
  };
});

const ada = {
  ...signedIn.AuthReducer.user,
  personalOrganisationId: 5,
  defaultOrganisationId: 5,
  activeJurisdictions: [],
};
const ben = { ...ada, id: 8, firstName: 'Ben' };
const tokensOf = (name: string): TokenSet => ({
  accessToken: name,
  refreshToken: `refresh ${name}`,
  idToken: `id ${name}`,
  accessTokenExpirationDate: '2036-01-01T00:00:00Z',
});

const authorize = jest.spyOn(oidc, 'authorize');
const endSession = jest.spyOn(oidc, 'endSession');
const server = startFakeServer();

const open = async (slices?: Parameters<typeof startApp>[1]) => {
  cleanup();
  const actions: string[] = [];
  const phone = await startApp(
    [
      function* () {
        yield* takeEvery('*', ({ type }) => {
          actions.push(type);
        });
      },
      loginRoot,
      verificationRoot,
    ],
    slices,
  );
  const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <Provider store={phone.store}>
        <AppContent />
      </Provider>
    </SafeAreaProvider>,
  );
  return { ...phone, actions };
};

const routes = () => getNavigationHistory()?.allRoutes.join(' ');
const onRoute = (expected: string) => waitFor(() => expect(routes()).toBe(expected));
const press = async (name: string) => {
  const buttons = await screen.findAllByRole('button', { name });
  await act(async () => fireEvent.click(buttons.at(-1) as HTMLElement));
};

/** On a phone that has been used before. */
const used = { NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, hasBeenLoadedFirstTime: true } };
const working = {
  ...signedIn,
  ...used,
  AuthReducer: {
    user: ada,
    lastLoginUser: ada,
    authentications: { isAuthenticated: true, accessTokenExpirationDate: '2036-01-01T00:00:00Z' },
  },
  MissionResultsReducer: { ...initialMissionResultsState, missionResults: [buildMissionResult({ dirty: true })] },
};

beforeEach(async () => {
  localStorage.clear();
  await deleteAuthTokens();
  authorize.mockReset().mockResolvedValue(tokensOf('ada'));
  endSession.mockReset().mockResolvedValue();
  server
    .on('GET /publicapi/status', () => ({ timestamp: new Date().toISOString() }))
    .on('QUERY findCurrentUser', { findCurrentUser: ada })
    .on('GET /mobileapi/user/preferences', { global: {} })
    .on('GET /mobileapi/user/organisations', []);
});
afterEach(cleanup);

test('a first sign-in leads over the permissions to the missions', async () => {
  const { dispatch, select, actions } = await open({});
  await onRoute('loginStack loginMain permissions');
  window.device.position.set({ latitude: 1, longitude: 2 });
  await press('Continue');
  await onRoute('loginStack loginMain');

  await press('TAP TO START');
  await onRoute('mainStack home missionList');
  expect(await getAccessToken()).toBe('ada');
  expect(select(getAuthUser)).toMatchObject({ id: ada.id });
  expect(select(getLoginUserList)).toMatchObject([{ id: ada.id, onboardingDone: false }]);

  // Whether the user gets push messages is known with the organisations.
  expect(actions).not.toContain('initiate_fcm_token_registration');
  await act(async () => dispatch(updateOrganisations([buildOrganisation()], 'phone')));
  expect(actions).toContain('initiate_fcm_token_registration');
});

test.each([
  ['User cancelled flow', undefined],
  ['Network error', 'Cannot reach the login server. Check network connection.\n(Network error)'],
  ['Bad state', 'Login failed: Bad state'],
])('after "%s" the login screen says %p', async (message, text) => {
  await open(used);
  authorize.mockRejectedValue(new Error(message));
  await press('TAP TO START');
  await waitFor(() => expect(authorize).toHaveBeenCalled());
  await onRoute('loginStack loginMain');
  if (text) await waitFor(() => expect(screen.getByRole('alert').textContent).toContain(text));
  else expect(screen.queryByRole('alert')).toBeNull();
  expect(await getAccessToken()).toBeNull();
});

test('a server that does not say who has signed in is asked again', async () => {
  await open(used);
  server.on('QUERY findCurrentUser', refusal(500), 1);
  await press('TAP TO START');
  await screen.findByText('Failing to Get User Info');
  expect(routes()).toBe('loginStack loginMain awaitAuthentication');
  await press('Try Again');
  await onRoute('mainStack home missionList');
});

test('who signs in last is the user, however slow the server was with the one before', async () => {
  const { select } = await open(used);
  const asked = server.asked('findCurrentUser').length;
  server.on('QUERY findCurrentUser', silence, 1);
  await press('TAP TO START');
  await waitFor(() => expect(server.asked('findCurrentUser')).toHaveLength(asked + 1));
  act(() => window.device.back());
  await onRoute('loginStack loginMain');

  authorize.mockResolvedValue(tokensOf('ben'));
  server.on('QUERY findCurrentUser', { findCurrentUser: ben });
  await press('TAP TO START');
  await onRoute('mainStack home missionList');
  expect(select(getAuthUser)?.id).toBe(ben.id);
  expect(await getAccessToken()).toBe('ben');
});

test('work of a device that has forgotten its user outlives the next sign-in', async () => {
  await setRefreshToken('left');
  const missionResults = [buildMissionResult({ dirty: true, status: MissionStatus.AWAITING_SYNC })];
  const { select, actions } = await open({
    ...used,
    MissionResultsReducer: { ...initialMissionResultsState, missionResults },
  });
  await waitFor(() => expect(actions).toContain('initiate_permission')); // the login screen has looked at what is left
  await press('TAP TO START');
  await onRoute('mainStack home missionList');
  expect(actions).not.toContain('logout_user');
  expect(select(getMissionResultList)).toHaveLength(1);
});

test('what an interrupted sign-in has left is cleared, and who is signed in goes on', async () => {
  await setRefreshToken('left');
  const { actions } = await open(used);
  await waitFor(() => expect(actions).toContain('logout_finished'));
  expect(endSession).toHaveBeenCalledTimes(1);
  expect(routes()).toBe('loginStack loginMain');

  localStorage.setItem(
    'ORVANE_NAVIGATION_local_dev',
    JSON.stringify({
      index: 0,
      routes: [{ name: 'loginStack', state: { index: 0, routes: [{ name: 'loginMain' }] } }],
    }),
  );
  const next = await open(working);
  await onRoute('mainStack home');
  expect(next.actions).not.toContain('logout_user');
});

describe('when the session has ended', () => {
  const endedSession = async () => {
    await setAccessToken('old');
    const phone = await open(working);
    await onRoute('mainStack home');
    await act(async () => navigate('missionDetail', { missionId: 1 }));
    await act(async () => {
      phone.dispatch(navToInteractionView());
      phone.dispatch(navToInteractionView()); // a refresh is refused more than once
    });
    await onRoute('mainStack home missionDetail loginStack verification');
    return phone;
  };

  test('the same person returns to where they were', async () => {
    const { select } = await endedSession();
    await deleteAuthTokens(); // as on a phone that was set up from a backup
    authorize.mockRejectedValueOnce(new Error('cancelled'));
    await press('Verify');
    await waitFor(() => expect(screen.queryByText('Verifying...')).toBeNull());
    await press('Verify');
    await onRoute('mainStack home missionDetail');
    expect(select(getIfOnVerify)).toBe(false);
    expect(select(getMissionResultList)).toHaveLength(1);
    expect(await getAccessToken()).toBe('ada');
  });

  test('without a connection the user goes on in manual sync', async () => {
    const { select } = await endedSession();
    authorize.mockRejectedValue(new Error('Network error'));
    await press('Verify');
    await screen.findByText('There are network connection issues.');
    await press('OK');
    await onRoute('mainStack home missionDetail');
    expect(select(getIsAutoSync)).toBe(false);
  });

  test('nothing is done in the name of another person, and no work lost, before they choose to go on', async () => {
    const { select } = await endedSession();
    await setExternalAirspaceAccessToken("ada's");
    authorize.mockResolvedValue(tokensOf('ben'));
    server.on('QUERY findCurrentUser', { findCurrentUser: ben });
    await press('Verify');
    await screen.findByText('You logged in as a different person');
    await press('Continue');
    await screen.findByText('You have 1 unsynced mission');
    await press('Cancel');
    await screen.findByText('You logged in as a different person');
    expect(select(getMissionResultList)).toHaveLength(1);
    expect(select(getAuthUser)?.id).toBe(ada.id);
    expect(await getAccessToken()).toBe('old');

    await press('Login');
    await screen.findByText('You logged in as a different person');
    await press('Continue');
    await press('Yes');
    await onRoute('mainStack home missionList');
    expect(select(getMissionResultList)).toEqual([]);
    expect(select(getLastLoginUser)?.id).toBe(ben.id);
    expect(await getAccessToken()).toBe('ben');
    expect(await getExternalAirspaceAccessToken()).toBeNull();
  });
});

test('a logout ends soon, whatever the issuer does, and a sign-in waits for it', async () => {
  await setRefreshToken('refresh');
  const { dispatch, select, actions } = await open(working);
  await onRoute('mainStack home');
  const { setTimeout: setRealTimeout } = window;
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  // The storage needs turns of the real clock in between.
  const pass = async (milliseconds: number) => {
    for (let passed = 0; passed < milliseconds; passed += 100)
      await act(async () => {
        await jest.advanceTimersByTimeAsync(100);
        for (let turn = 0; turn < 5; turn++) await new Promise((resolve) => setRealTimeout(resolve, 0));
      });
  };
  try {
    endSession.mockReturnValue(new Promise(() => {}));
    await act(async () => dispatch(logoutUser()));
    await pass(1000);
    expect(routes()).toBe('loginStack loginMain');
    await act(async () => fireEvent.click(screen.getByRole('button', { name: 'TAP TO START' })));
    await pass(4100);
    expect(authorize).not.toHaveBeenCalled();
    await pass(200);
    expect(actions).toContain('logout_finished');
    expect(authorize).toHaveBeenCalled();
    expect(select(getMissionResultList)).toEqual([]);
    await pass(1000);
  } finally {
    jest.useRealTimers();
  }
  await onRoute('mainStack home missionList');
  expect(select(getAuthentications).isAuthenticated).toBe(true);
});

test.each([
  [10900, false],
  [-10900, false],
  [11000, true],
  [-11000, true],
])('a clock that is %i ms off is told: %p', async (off, isTold) => {
  const status = jest.fn(() => ({ timestamp: new Date(Date.now() - off).toISOString() }));
  server.on('GET /publicapi/status', status);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now());
  await open(used);
  await waitFor(() => expect(status).toHaveBeenCalled());
  await act(async () => {});
  expect(screen.queryAllByText(/Device clock differs/)).toHaveLength(isTold ? 1 : 0);
  jest.mocked(Date.now).mockRestore();
});
