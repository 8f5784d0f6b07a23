import { waitFor } from '@testing-library/react';
import { apiClient } from '@/api/client';
import { getEnhancedHelp } from '@/api/enhancedHelp';
import { getRequestHeaders } from '@/api/headers';
import { setAccessToken, setRefreshToken } from '@/core/tokens';
import { loginUserSuccess } from '@/features/login/actions';
import type { AuthenticatedUser } from '@/features/login/types';
import { refreshMissionList } from '@/features/missions/actions/list';
import { oidc } from '@/platform/oidc';
import { silence, startFakeServer } from '@/testing/fakeServer';
import { signedIn, startApp } from '@/testing/startApp';
import { root } from './rootSaga';
import { persistor, startMiddleware, store } from './store';

const asked: string[] = [];
const signIn = () => store.dispatch(loginUserSuccess({ id: 7 } as AuthenticatedUser));

test('the features begin to listen when the stored state is there, before anything is drawn from it', async () => {
  apiClient.defaults.adapter = async (config) => {
    if (config.url?.endsWith('/enhancedHelp')) asked.push(config.url);
    return { data: [], status: 200, statusText: 'OK', headers: {}, config };
  };
  // React draws in a microtask of its own.
  persistor.subscribe(() => queueMicrotask(signIn));
  startMiddleware();
  expect(persistor.isLoaded()).toBe(false);
  signIn(); // ends the wait for authentication
  signIn(); // still comes too early
  await getEnhancedHelp(await getRequestHeaders());
  expect(asked).toHaveLength(1); // the test's own
  await waitFor(() => expect(asked).toHaveLength(2));
  expect(persistor.isLoaded()).toBe(true);
});

test('the app answers a signed-in user while the session is still being renewed', async () => {
  await Promise.all([setAccessToken('access'), setRefreshToken('refresh')]);
  const renewal = jest.spyOn(oidc, 'refresh').mockImplementation(silence);
  const server = startFakeServer({ 'GET /mobileapi/user/missions': [] });
  const authentications = { isAuthenticated: true, accessTokenExpirationDate: '2026-01-01T00:00:00Z' };
  const AuthReducer = { ...signedIn.AuthReducer, authentications };
  const { dispatch } = await startApp([() => root(async () => {})], { ...signedIn, AuthReducer });
  await waitFor(() => expect(renewal).toHaveBeenCalled());
  dispatch(refreshMissionList());
  await waitFor(() => expect(server.asked('GET /mobileapi/user/missions')).toHaveLength(1));
});
