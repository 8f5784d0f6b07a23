import { all, call, delay, race, select } from 'typed-redux-saga';
import { refreshAndStoreAccessTokens } from '@/api/authentication';
import { getAccessToken, getRefreshToken, noteSession, type Session } from '@/core/tokens';
import { callServer } from '@/store/sagas/callServer';
import { getAuthentications } from '../selectors';
import type { Authentications } from '../types';

const CHECK_INTERVAL = 60000;
/** A token is renewed when it has less than this left, in milliseconds. */
const LEAST_VALIDITY = 360000;

export function* scheduleTokenRefresh(
  refreshToken: string,
  { accessTokenExpirationDate }: Authentications,
  session: Session,
) {
  const validity = Date.parse(accessTokenExpirationDate) - Date.now();
  if (validity < LEAST_VALIDITY) yield* callServer(() => refreshAndStoreAccessTokens(refreshToken, session));
}

/** One check. A failure stays silent: the next check tries again, and a refused request renews the session too. */
export function* handleTokenRefresh() {
  try {
    const session = noteSession();
    const [refreshToken, accessToken] = yield* all([call(getRefreshToken), call(getAccessToken)]);
    const authentications = yield* select(getAuthentications);
    if (refreshToken && accessToken) yield* scheduleTokenRefresh(refreshToken, authentications, session);
  } catch {}
}

/** In milliseconds. The second of two renewals begins five seconds after one that hangs. */
const PATIENCE = 12000;

/** For requests that are not repeated with a new token. A sign-on that does not answer holds them up only for a moment. */
export function* renewWhatIsDue() {
  yield* race([call(handleTokenRefresh), delay(PATIENCE)]);
}

/** Runs for as long as the app; signed out it finds no tokens. */
export function* runUpdateTimer() {
  while (true) {
    yield* call(handleTokenRefresh);
    yield* delay(CHECK_INTERVAL);
  }
}
