import type { UnknownAction } from '@reduxjs/toolkit';
import { call, put, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { fetchAuthenticatedUser } from '@/api/authentication';
import { getRequestHeaders } from '@/api/headers';
import { AerowyndError } from '@/core/errors';
import { confirmLogout } from '@/features/home/service/confirmLogout';
import { alerts } from '@/platform/alerts';
import type { AnalyticsClient } from '@/platform/analytics/types';
import { getRootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { logoutUser } from '../../actions';
import type { AuthenticatedUser } from '../../types';
import { untilLogout } from '../untilLogout';

function* offerRetry(retry: UnknownAction, mixpanel?: AnalyticsClient) {
  while (true) {
    const answer = yield* call(alerts.show, 'Failing to Get User Info', '', [{ text: 'Exit' }, { text: 'Try Again' }]);
    if (answer !== 'Exit') {
      yield* put(retry);
      return;
    }
    if (yield* call(confirmLogout, yield* select(getRootState))) {
      yield* put(logoutUser(mixpanel));
      return;
    }
  }
}

/** Fetches the user to whom the new tokens belong. If that fails, the user can try again, which dispatches `retry`. */
export function* fetchSignedInUser(
  retry: UnknownAction,
  mixpanel?: AnalyticsClient,
  accessToken?: string,
): SagaGenerator<AuthenticatedUser> {
  const headers = yield* call(getRequestHeaders, accessToken);
  try {
    const user = yield* callServer(() => fetchAuthenticatedUser(headers, { isSigningIn: true }));
    if (!user) throw new AerowyndError('The server knows no such user.');
    return user;
  } catch (failure) {
    // Spawned, so that the caller has already ended when the user tries again.
    yield* spawn(untilLogout(offerRetry), retry, mixpanel);
    throw failure;
  }
}
