import { call, race, take } from 'typed-redux-saga';
import { logoutRequested } from '../../features/login/actions';

/** Long work that ends where it stands when the user signs out. */
export const withLogoutRace = <Args extends unknown[]>(saga: (...args: Args) => Generator) =>
  function* (...args: Args) {
    yield* race({ done: call(saga, ...args), loggedOut: take(logoutRequested) });
  };
