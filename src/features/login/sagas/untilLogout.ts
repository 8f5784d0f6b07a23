import { call, race, take } from 'typed-redux-saga';
import { logoutUser } from '../actions';
import { isLogoutInProgress } from '../rules/logoutProgress';

/**
 * A step of signing in or verifying: it ends where it stands at a logout or one of the `other` actions, and does not begin
 * during a logout. Unlike `withLogoutRace` it outlives a change of person, which these steps bring about themselves.
 */
export const untilLogout = <Args extends unknown[]>(saga: (...args: Args) => Generator, ...other: string[]) =>
  function* (...args: Args) {
    if (!isLogoutInProgress()) yield* race([take([logoutUser.type, ...other]), call(saga, ...args)]);
  };
