import { all, call, delay, put, race } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { deleteAuthTokens } from '@/core/tokens';
import { selectMission } from '@/features/missions/actions/list';
import { reset } from '@/navigation/service/navigation';
import { forgetNavigationState, LOGIN_STATE } from '@/navigation/service/savedState';
import { clearAuth, logoutFinished, logoutRequested, type logoutUser, updateAuthentications } from '../../actions';
import { releaseSignIn } from '../../rules/heldSignIn';
import { setLogoutInProgress } from '../../rules/logoutProgress';
import { DEFAULT_AUTHENTICATIONS } from '../../types';
import { performLogoutCleanup } from './performLogoutCleanup';

const LOGOUT_CLEANUP_LIMIT_MS = 5000;

function* forceResetToLogin() {
  try {
    yield* all([
      put(clearAuth()),
      put(selectMission(null)),
      put(updateAuthentications(DEFAULT_AUTHENTICATIONS)),
      call(deleteAuthTokens),
    ]);
  } catch {} // the login screen clears what is left of the session
  forgetNavigationState();
  reset(LOGIN_STATE);
}

/** Deletes the user's data outside the store. Always ends on the login screen, even after a failure or a timeout. */
export function* logoutUserActions({ payload }: ReturnType<typeof logoutUser>) {
  setLogoutInProgress(true);
  const held = releaseSignIn();
  try {
    yield* put(logoutRequested());
    yield* delay(200); // lets running work stop first
    const { late } = yield* race({
      done: call(performLogoutCleanup, payload, held?.idToken),
      late: delay(LOGOUT_CLEANUP_LIMIT_MS),
    });
    if (late) {
      const message = `Logout cleanup exceeded ${LOGOUT_CLEANUP_LIMIT_MS}ms — forcing navigation reset`;
      logException(new AerowyndError(message), 'SAGA:logoutUserActions - timeout');
      yield* call(forceResetToLogin);
    }
  } catch (failure) {
    logException(failure, 'SAGA:performLogoutCleanup');
    yield* call(forceResetToLogin);
  } finally {
    setLogoutInProgress(false);
    yield* put(logoutFinished());
  }
}
