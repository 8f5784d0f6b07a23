import axios, { type AxiosError, type InternalAxiosRequestConfig } from 'axios';
import { app } from '@/core/app';
import { BASE_URL, isPlatformApiUrl, ReadableVersionWithPlatform } from '@/core/config';
import { getAccessToken, noteSession, type Session } from '@/core/tokens';
import { navToInteractionView, setOnVerify } from '@/features/login/actions';
import { sessionOf } from './headers';
import { assertSession, renewAndRepeat } from './renewal';

/** Lists become repeated plain keys: key=1&key=2. */
const paramsSerializer = { indexes: null };

// Axios takes the content type from a request whose body is undefined; the platform is told it on every request.
const transformRequest = [axios.defaults.transformRequest ?? [], (body: unknown) => body ?? null].flat();

/** Every REST call to the platform; a refused access token is renewed and the request sent once more. */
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

/** The register-status queries alone; a refused access token goes straight to the user. */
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
    // The forms ask for them by themselves.
    app.dispatch(navToInteractionView({ isBackground: true }));
  }
  return Promise.reject(failure);
});
