import axios, { type AxiosError, type InternalAxiosRequestConfig } from 'axios';
import { app } from '@/core/app';
import { BASE_URL, isPlatformApiUrl, ReadableVersionWithPlatform } from '@/core/config';
import { getAccessToken, noteSession, type Session } from '@/core/tokens';
import { navToInteractionView, setOnVerify } from '@/features/login/actions';
import { sessionOf } from './headers';
import { assertSession, renewAndRepeat } from './renewal';

/** Lists become repeated plain keys: key=1&key=2. */
const paramsSerializer = { indexes: null };

// Axios removes the content type of a request without a body, but the platform expects it. With null as the body it
// stays.
const transformRequest = [axios.defaults.transformRequest ?? [], (body: unknown) => body ?? null].flat();

/** Sends the REST calls to the platform. If an access token is refused, it is renewed and the request sent again. */
export const apiClient = axios.create({ paramsSerializer, transformRequest });

type Request = InternalAxiosRequestConfig & { isRetry?: boolean; isBackground?: boolean; session: Session };

apiClient.interceptors.request.use(
  (request) => Object.assign(request, { session: sessionOf(request.headers.get('Authorization')) }),
  undefined,
  { synchronous: true },
);

export const tryRefreshToken = (request: Request) =>
  renewAndRepeat(
    request.session,
    (Authorization) => {
      const headers = request.headers.concat({ Authorization });
      return apiClient.request({ ...request, headers, data: request.data ?? undefined });
    },
    request.isBackground,
  );

export const oauthAuthenticationErrorHandler = (failure: AxiosError) => {
  const request = failure.config as Request | undefined;
  if (!request || failure.response?.status !== 401 || request.isRetry || !isPlatformApiUrl(request.url ?? ''))
    return Promise.reject(failure);
  request.isRetry = true;
  return tryRefreshToken(request);
};

apiClient.interceptors.response.use(undefined, oauthAuthenticationErrorHandler);

/**
 * Sends the register-status queries only. If the access token is refused, it is not renewed: the user has to sign in
 * again.
 */
export const registersClient = axios.create({ baseURL: BASE_URL, paramsSerializer, transformRequest });

registersClient.interceptors.request.use(async (request) => {
  const session = noteSession();
  const accessToken = await getAccessToken();
  request.headers.set('Content-Type', 'application/json');
  request.headers.set('X-Aerowynd-UI', ReadableVersionWithPlatform);
  if (accessToken) request.headers.set('Authorization', `Bearer ${accessToken}`);
  return Object.assign(request, { session });
});

registersClient.interceptors.response.use(undefined, (failure: AxiosError) => {
  if (failure.response?.status === 401) {
    assertSession((failure.config as Request).session);
    app.dispatch(setOnVerify(true));
    // A background request, because the forms fetch the statuses without being asked.
    app.dispatch(navToInteractionView({ isBackground: true }));
  }
  return Promise.reject(failure);
});
