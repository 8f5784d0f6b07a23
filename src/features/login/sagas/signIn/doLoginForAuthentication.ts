import { all, call, delay, put, race, take } from 'typed-redux-saga';
import { genericEventLogging } from '@/core/analytics';
import { AerowyndError, messageOf } from '@/core/errors';
import { logException } from '@/core/logging';
import { deleteAuthTokens } from '@/core/tokens';
import { wipeAllNotifications } from '@/features/notifications/sagas/wipeAllNotifications';
import { reset } from '@/navigation/service/navigation';
import { LOGIN_STATE, WAITING_STATE } from '@/navigation/service/savedState';
import { crashReporter } from '@/platform/crashReporter';
import type { OidcError } from '@/platform/oidc/types';
import {
  type loginForAuthentication,
  logoutFinished,
  setLoginError,
  setLoginFlowActive,
  updateAuthentications,
  userAuthenticated,
} from '../../actions';
import { isLogoutInProgress, setLogoutInProgress } from '../../rules/logoutProgress';
import { DEFAULT_AUTHENTICATIONS } from '../../types';
import { untilLogout } from '../untilLogout';
import { authorize } from './authorize';
import { storeAuthentications } from './storeAuthentications';

/** Longer than a logout may take. */
const LOGOUT_WAIT_LIMIT_MS = 6000;

function* waitForLogoutToFinish() {
  if (!isLogoutInProgress()) return;
  const { late } = yield* race({ finished: take(logoutFinished), late: delay(LOGOUT_WAIT_LIMIT_MS) });
  if (late) {
    setLogoutInProgress(false);
    const message = `Logout still running after ${LOGOUT_WAIT_LIMIT_MS}ms — signing in anyway`;
    logException(new AerowyndError(message), 'SAGA:waitForLogoutToFinish - timeout');
  }
  // The logout has closed the waiting screen, which also cleared the flag.
  yield* put(setLoginFlowActive(true));
  reset(WAITING_STATE);
}

const textFor = (failure: unknown): string => {
  const message = messageOf(failure, '');
  if (message.toLowerCase().includes('cancel')) return '';
  if (message === 'Network error') return `Cannot reach the login server. Check network connection.\n(${message})`;
  return `Login failed: ${message || failure}`;
};

function* clearSignIn() {
  try {
    yield* all([put(updateAuthentications(DEFAULT_AUTHENTICATIONS)), call(deleteAuthTokens)]);
  } catch {} // the next sign-in overwrites what is left
}

function* signIn({ payload: { mixpanel } }: ReturnType<typeof loginForAuthentication>) {
  try {
    crashReporter.addBreadcrumb({ category: 'auth', message: 'Starting Keycloak authorize()', level: 'info' });
    const tokens = yield* call(authorize);
    yield* call(wipeAllNotifications);
    yield* call(storeAuthentications, tokens);
    yield* put(userAuthenticated(mixpanel));
  } catch (failure) {
    const text = textFor(failure);
    if (text) yield* put(setLoginError(text));
    const { message, code, error_description } = failure as OidcError;
    crashReporter.addBreadcrumb({
      category: 'auth',
      message: 'authorize() failed',
      level: 'error',
      data: { error_message: message, error_code: code, error_description },
    });
    logException(failure, 'SAGA:doLoginForAuthentication - login failed');
    genericEventLogging(mixpanel, 'login', { login_failure: String(failure) });
    yield* call(clearSignIn);
    reset(LOGIN_STATE);
  }
}

export function* doLoginForAuthentication(action: ReturnType<typeof loginForAuthentication>) {
  yield* call(waitForLogoutToFinish);
  yield* call(untilLogout(signIn), action);
}
