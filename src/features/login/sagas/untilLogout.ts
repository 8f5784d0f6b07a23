import { call, race, take } from 'typed-redux-saga';
import { logoutUser } from '../actions';
import { isLogoutInProgress } from '../rules/logoutProgress';

/**
 * Runs a step of a sign-in. A logout or one of the `other` actions cancels it, and it does not start during a logout.
 * Unlike with `withLogoutRace`, it continues when the user changes, as these steps cause that change themselves.
 */
export const untilLogout = <Args extends unknown[]>(saga: (...args: Args) => Generator, ...other: string[]) =>
  function* (...args: Args) {
    if (!isLogoutInProgress()) yield* race([take([logoutUser.type, ...other]), call(saga, ...args)]);
  };
