import axios, { type AxiosError, type InternalAxiosRequestConfig } from 'axios';
import { app } from '../core/app';
import { isPlatformUrl } from '../core/config';
import { AerowyndError } from '../core/errors';
import { logException } from '../core/logging';
import {
  changeTokens,
  countTokenDeletions,
  getRefreshToken,
  KeycloakAccessBasicConfig,
  setAccessToken,
  setRefreshToken,
} from '../core/tokens';
import { navToInteractionView, updateAuthentications } from '../features/login/actions';
import { oidc } from '../platform/oidc';
import type { TokenSet } from '../platform/oidc/types';

/** Lists become repeated plain keys: key=1&key=2. */
const paramsSerializer = { indexes: null };

/** Every REST call to the platform; a refused access token is renewed and the request sent once more. */
export const apiClient = axios.create({ paramsSerializer });

type Request = InternalAxiosRequestConfig & { isRetry?: boolean };

export const doRefreshToken = (refreshToken: string | null) => {
  if (!refreshToken) throw new AerowyndError('There is no refresh token.');
  return oidc.refresh(KeycloakAccessBasicConfig, refreshToken);
};

export const updateAuthenticationTokens = async ({
  accessToken,
  refreshToken,
  accessTokenExpirationDate,
}: TokenSet) => {
  if (refreshToken) await setRefreshToken(refreshToken);
  await setAccessToken(accessToken);
  const isAuthenticated = Boolean(accessToken && refreshToken);
  return app.dispatch(updateAuthentications({ isAuthenticated, accessTokenExpirationDate }));
};

/** Renews the session; one that was ended meanwhile stays ended. */
export const refreshTokens = async (refreshToken: string | null): Promise<TokenSet> => {
  const began = countTokenDeletions();
  const tokens = await doRefreshToken(refreshToken);
  await changeTokens(async () => {
    if (countTokenDeletions() !== began) throw new AerowyndError('Signed out while the session was renewed.');
    if (tokens.accessToken) await updateAuthenticationTokens(tokens);
  });
  return tokens;
};

export const tryRefreshToken = async (request: Request) => {
  let accessToken: string;
  try {
    ({ accessToken } = await refreshTokens(await getRefreshToken()));
  } catch (failure) {
    logException(failure, 'tryRefreshToken');
    app.dispatch(navToInteractionView());
    throw failure;
  }
  const headers = request.headers.concat({ Authorization: `Bearer ${accessToken}` });
  return apiClient.request({ ...request, headers });
};

export const oauthAuthenticationErrorHandler = (failure: AxiosError) => {
  const request = failure.config as Request | undefined;
  if (!request || failure.response?.status !== 401 || request.isRetry || !isPlatformUrl(request.url ?? ''))
    return Promise.reject(failure);
  request.isRetry = true;
  return tryRefreshToken(request);
};

apiClient.interceptors.response.use(undefined, oauthAuthenticationErrorHandler);
