import { call, race, take } from 'typed-redux-saga';
import { logoutRequested, logoutUser, userChanged } from '@/features/login/actions';

/** The actions that empty the user's records. What arrives for these records later must not be stored. */
export const USER_LEAVES = [logoutUser.type, logoutRequested.type, userChanged.type];

/**
 * Runs work until it ends or the user leaves. The race listens for the user first, or work that the same action stops
 * would take one more step. The extra wait lets the callers notice the action before they go on.
 */
export function* untilUserLeaves(work: () => Generator) {
  const outcome = yield* race({ userLeft: take(USER_LEAVES), done: call(work) });
  if (outcome.userLeft) yield* call(() => Promise.resolve());
  return outcome;
}

/** Makes a saga that is cancelled when the user leaves. */
export const withLogoutRace = <Args extends unknown[]>(saga: (...args: Args) => Generator) =>
  function* (...args: Args) {
    yield* untilUserLeaves(() => saga(...args));
  };
