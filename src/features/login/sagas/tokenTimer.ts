import { all, call, delay, race, select } from 'typed-redux-saga';
import { refreshAndStoreAccessTokens } from '@/api/authentication';
import { getAccessToken, getRefreshToken, noteSession, type Session } from '@/core/tokens';
import { callServer } from '@/store/sagas/callServer';
import { getAuthentications } from '../selectors';
import type { Authentications } from '../types';

const CHECK_INTERVAL = 60000;
/** Milliseconds. A token that expires sooner is renewed. */
const LEAST_VALIDITY = 360000;

export function* scheduleTokenRefresh(
  refreshToken: string,
  { accessTokenExpirationDate }: Authentications,
  session: Session,
) {
  const validity = Date.parse(accessTokenExpirationDate) - Date.now();
  if (validity < LEAST_VALIDITY) yield* callServer(() => refreshAndStoreAccessTokens(refreshToken, session));
}

/** Renews the tokens if they expire soon. A failure is ignored, as the next check or refused request tries again. */
export function* handleTokenRefresh() {
  try {
    const session = noteSession();
    const [refreshToken, accessToken] = yield* all([call(getRefreshToken), call(getAccessToken)]);
    const authentications = yield* select(getAuthentications);
    if (refreshToken && accessToken) yield* scheduleTokenRefresh(refreshToken, authentications, session);
  } catch {}
}

/** Milliseconds. Leaves time for a second attempt, which starts five seconds after one that gets no answer. */
const PATIENCE = 12000;

/** Renews the tokens before requests that are not repeated. Does not wait long for the login server. */
export function* renewWhatIsDue() {
  yield* race([call(handleTokenRefresh), delay(PATIENCE)]);
}

/** Runs as long as the app. While nobody is signed in, it finds no tokens and does nothing. */
export function* runUpdateTimer() {
  while (true) {
    yield* call(handleTokenRefresh);
    yield* delay(CHECK_INTERVAL);
  }
}
