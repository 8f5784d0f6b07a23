import { take } from 'typed-redux-saga';
import { LoginActions } from '../../actions';

/** Returns when it is settled at start whether somebody is signed in. */
export function* waitForAuthenticationReady() {
  yield* take([
    LoginActions.LOGIN_USER_SUCCESS,
    LoginActions.LOGOUT_USER,
    LoginActions.USER_AUTHENTICATED,
    LoginActions.VERIFY_LOGIN,
    LoginActions.AUTH_STARTUP_COMPLETE,
  ]);
}
