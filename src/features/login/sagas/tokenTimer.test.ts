import { runSaga } from 'redux-saga';
import { app } from '@/core/app';
import { deleteAuthTokens, getAccessToken, setAccessToken, setRefreshToken } from '@/core/tokens';
import { oidc } from '@/platform/oidc';
import { secureStorage } from '@/platform/secureStorage';
import { initialAuthState } from '../types';
import { handleTokenRefresh } from './tokenTimer';

const minute = 60000;
const now = Date.parse('2026-12-26T12:00:00Z');
const refresh = jest.spyOn(oidc, 'refresh');

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(now);
  app.dispatch = (action) => action;
  refresh.mockReset().mockImplementation(async (_, refreshToken) => ({
    accessToken: 'new',
    refreshToken,
    idToken: '',
    accessTokenExpirationDate: '',
  }));
  await setAccessToken('old');
  await setRefreshToken('refresh');
});

const check = (accessTokenExpirationDate: string) => {
  const AuthReducer = { ...initialAuthState, authentications: { isAuthenticated: true, accessTokenExpirationDate } };
  return runSaga({ getState: () => ({ AuthReducer }) }, handleTokenRefresh).toPromise();
};

it.each([
  [6 * minute, 'old'],
  [6 * minute - 1, 'new'],
  [-minute, 'new'],
])('with %p ms left holds the %s token', async (left, token) => {
  await check(new Date(now + left).toISOString());
  expect(await getAccessToken()).toBe(token);
});

it('leaves the tokens alone without an expiry, signed out and when the renewal fails', async () => {
  await check('');
  expect(refresh).not.toHaveBeenCalled();
  refresh.mockRejectedValueOnce(new Error('Network error'));
  await check('2026-01-01T00:00:00Z');
  expect(await getAccessToken()).toBe('old');
  await deleteAuthTokens();
  await check('2026-01-01T00:00:00Z');
  expect(refresh).toHaveBeenCalledTimes(1);
});

it('does not bring back tokens that were deleted while it read them', async () => {
  let deleted: Promise<void> | undefined;
  const read = jest.spyOn(secureStorage, 'get').mockImplementation(async () => {
    deleted ??= deleteAuthTokens();
    await deleted;
    return 'read before';
  });
  await check('2026-01-01T00:00:00Z');
  read.mockRestore();
  expect(await getAccessToken()).toBeNull();
});
