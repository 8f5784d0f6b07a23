import { call, put, select } from 'typed-redux-saga';
import { genericEventLogging } from '@/core/analytics';
import { logException } from '@/core/logging';
import { startVerificationLoading, stopVerificationLoading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { isOutOfReach } from '@/platform/oidc/isOutOfReach';
import type { OidcError } from '@/platform/oidc/types';
import {
  setVerifyFailedOnNetworkError,
  setVerifyIsCancelled,
  updateUserVerification,
  verifyLoginFlow,
  type verifyLoginForAuthentication,
} from '../../actions';
import { holdSignIn } from '../../rules/heldSignIn';
import { authorize } from '../signIn/authorize';

export function* doVerifyLogin({ payload: { mixpanel } }: ReturnType<typeof verifyLoginForAuthentication>) {
  try {
    yield* put(startVerificationLoading());
    yield* put(setVerifyIsCancelled(false));
    yield* put(updateUserVerification(true)); // forgets who signed in at an earlier attempt
    const tokens = yield* call(authorize);
    holdSignIn(tokens, mixpanel);
    yield* put(setVerifyFailedOnNetworkError(false));
    yield* put(verifyLoginFlow(mixpanel));
  } catch (failure) {
    logException(failure, 'SAGA:doVerifyLogin - login failed');
    if (!(yield* select(getNetworkConnected)) || isOutOfReach(failure as OidcError))
      yield* put(setVerifyFailedOnNetworkError(true));
    yield* put(setVerifyIsCancelled(true));
    genericEventLogging(mixpanel, 'login', { login_failure: String(failure) });
  } finally {
    yield* put(stopVerificationLoading());
  }
}
