import { take } from 'typed-redux-saga';
import { LoginActions } from '../../actions';

/** Waits at the start of the app until it is known whether a user is signed in. */
export function* waitForAuthenticationReady() {
  yield* take([
    LoginActions.LOGIN_USER_SUCCESS,
    LoginActions.LOGOUT_USER,
    LoginActions.USER_AUTHENTICATED,
    LoginActions.VERIFY_LOGIN,
    LoginActions.AUTH_STARTUP_COMPLETE,
  ]);
}
