// For the tests of signing in and out: the real navigation and login screens, with a simulated sign-on server and
// platform.

// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { call, takeEvery } from 'typed-redux-saga';
import { deleteAuthTokens, getAccessToken, getIdToken, getRefreshToken } from '@/core/tokens';
import { loginRoot, verificationRoot } from '@/features/login/sagas/root';
import { waitForAuthenticationReady } from '@/features/login/sagas/signIn/waitForAuthenticationReady';
import { initialMissionResultsState } from '@/features/missions/types';
import { AppContent } from '@/navigation/AppContent';
import { getNavigationHistory } from '@/navigation/service/navigation';
import { oidc } from '@/platform/oidc';
import type { TokenSet } from '@/platform/oidc/types';
import { buildMissionResult } from './builders';
import { startFakeServer } from './fakeServer';
import { OnPhone } from './screens';
import { signedIn, startApp } from './startApp';

const mockScreen = () => <Text>other</Text>;
// Replaces the screens of other features, which would fetch data of their own.
jest.mock('@/navigation/screens', () => {
  const { ROUTES } = jest.requireActual('@/navigation/service/routes');
  const plain = (names: string[]) => Object.fromEntries(names.map((name) => [name, () => mockScreen]));
  return {
    mainScreens: plain(ROUTES.mainStack),
    incidentReportScreens: plain(ROUTES.incidentReportProcess),
  };
});

export const ada = {
  ...signedIn.AuthReducer.user,
  personalOrganisationId: 5,
  defaultOrganisationId: 5,
  activeJurisdictions: [],
};
export const ben = { ...ada, id: 8, firstName: 'Ben' };
export const tokensOf = (name: string): TokenSet => ({
  accessToken: name,
  refreshToken: `refresh ${name}`,
  idToken: `id ${name}`,
  accessTokenExpirationDate: '2036-01-01T00:00:00Z',
});

export const authorize = jest.spyOn(oidc, 'authorize');
export const endSession = jest.spyOn(oidc, 'endSession');
export const server = startFakeServer();

export const open = async (slices?: Parameters<typeof startApp>[1]) => {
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
      function* () {
        yield* call(waitForAuthenticationReady);
        yield* call(verificationRoot);
      },
    ],
    slices,
  );
  // Wait for the check at the start. If it came later, it would find the sign-in of the test, and send a request about
  // it too.
  await waitFor(() => expect(actions).toContain('auth_startup_complete'));
  render(
    <OnPhone store={phone.store}>
      <AppContent />
    </OnPhone>,
  );
  return { ...phone, actions };
};

export const routes = () => getNavigationHistory()?.allRoutes.join(' ');
export const onRoute = (expected: string) => waitFor(() => expect(routes()).toBe(expected));
export const press = async (name: string) => {
  const buttons = await screen.findAllByRole('button', { name });
  await act(async () => fireEvent.click(buttons.at(-1) as HTMLElement));
};

/** An answer that comes when the test says so. */
export const heldBack = <T,>() => {
  let resolve = (_: T) => {};
  const promise = new Promise<T>((given) => {
    resolve = given;
  });
  const answer = jest.fn(() => promise);
  return {
    answer,
    asked: () => waitFor(() => expect(answer).toHaveBeenCalled()),
    give: (value: T) => act(async () => resolve(value)),
  };
};

/** Waits for all that is under way. Each step of a sign-in waits for the storage once at most. */
export const settle = async () => {
  for (let turn = 0; turn < 10; turn++) await act(getAccessToken);
};
export const storedTokens = () => Promise.all([getAccessToken(), getRefreshToken(), getIdToken()]);
export const endedSessions = () => endSession.mock.calls.map(([, { idToken }]) => idToken);

/** The state of a phone on which the app has been used before. */
export const used = {
  NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, hasBeenLoadedFirstTime: true },
};
export const working = {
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
