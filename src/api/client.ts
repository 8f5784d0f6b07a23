import axios, { type AxiosError, type InternalAxiosRequestConfig } from 'axios';
import { app } from '@/core/app';
import { BASE_URL, isPlatformUrl, ReadableVersionWithPlatform } from '@/core/config';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import {
  changeTokens,
  countTokenDeletions,
  getAccessToken,
  getRefreshToken,
  KeycloakAccessBasicConfig,
  setAccessToken,
  setRefreshToken,
} from '@/core/tokens';
import { navToInteractionView, setOnVerify, updateAuthentications } from '@/features/login/actions';
import { failure } from '@/platform/failure';
import { oidc } from '@/platform/oidc';
import { isOutOfReach } from '@/platform/oidc/isOutOfReach';
import type { OidcError, TokenSet } from '@/platform/oidc/types';

/** Lists become repeated plain keys: key=1&key=2. */
const paramsSerializer = { indexes: null };

// Axios takes the content type from a request whose body is undefined; the platform is told it on every request.
const transformRequest = [axios.defaults.transformRequest ?? [], (body: unknown) => body ?? null].flat();

/** Every REST call to the platform; a refused access token is renewed and the request sent once more. */
export const apiClient = axios.create({ paramsSerializer, transformRequest });

type Request = InternalAxiosRequestConfig & { isRetry?: boolean };

export const doRefreshToken = async (refreshToken: string | null): Promise<TokenSet> => {
  if (!refreshToken) throw failure('There is no refresh token.', { code: 'invalid_grant' });
  return oidc.refresh(KeycloakAccessBasicConfig, refreshToken);
};

/**
 * Stores what a refresh brought. `began` is what `countTokenDeletions` said before the refresh: a session that was ended
 * since stays ended, and nothing is returned.
 */
export const updateAuthenticationTokens = (
  { accessToken, refreshToken, accessTokenExpirationDate }: TokenSet,
  began = countTokenDeletions(),
) =>
  changeTokens(async () => {
    if (countTokenDeletions() !== began) return undefined;
    await setRefreshToken(refreshToken);
    await setAccessToken(accessToken);
    if (countTokenDeletions() !== began) return undefined;
    const isAuthenticated = Boolean(accessToken && refreshToken);
    return app.dispatch(updateAuthentications({ isAuthenticated, accessTokenExpirationDate }));
  });

export const tryRefreshToken = async (request: Request) => {
  const began = countTokenDeletions();
  let accessToken: string;
  try {
    const tokens = await doRefreshToken(await getRefreshToken());
    if (!tokens.accessToken) throw new AerowyndError('The refresh brought no access token.');
    await updateAuthenticationTokens(tokens, began);
    accessToken = tokens.accessToken;
  } catch (failure) {
    if (countTokenDeletions() === began) {
      logException(failure, 'tryRefreshToken');
      if (!isOutOfReach(failure as OidcError)) app.dispatch(navToInteractionView());
    }
    throw failure;
  }
  if (countTokenDeletions() !== began) throw new AerowyndError('Signed out while the session was renewed.');
  const headers = request.headers.concat({ Authorization: `Bearer ${accessToken}` });
  return apiClient.request({ ...request, headers, data: request.data ?? undefined });
};

export const oauthAuthenticationErrorHandler = (failure: AxiosError) => {
  const request = failure.config as Request | undefined;
  if (!request || failure.response?.status !== 401 || request.isRetry || !isPlatformUrl(request.url ?? ''))
    return Promise.reject(failure);
  request.isRetry = true;
  return tryRefreshToken(request);
};

apiClient.interceptors.response.use(undefined, oauthAuthenticationErrorHandler);

/** The register-status queries alone; a refused access token goes straight to the user. */
export const registersClient = axios.create({ baseURL: BASE_URL, paramsSerializer, transformRequest });

registersClient.interceptors.request.use(async (request) => {
  const accessToken = await getAccessToken();
  request.headers.set('Content-Type', 'application/json');
  request.headers.set('X-Aerowynd-UI', ReadableVersionWithPlatform);
  if (accessToken) request.headers.set('Authorization', `Bearer ${accessToken}`);
  return request;
});

registersClient.interceptors.response.use(undefined, (failure: AxiosError) => {
  if (failure.response?.status === 401) {
    app.dispatch(setOnVerify(true));
    app.dispatch(navToInteractionView());
  }
  return Promise.reject(failure);
});
