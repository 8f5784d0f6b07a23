import { call, race, take } from 'typed-redux-saga';
import { logoutRequested, logoutUser, userChanged } from '@/features/login/actions';

/** The user's records are emptied: what arrives for them later must not be stored. */
export const USER_LEAVES = [logoutUser.type, logoutRequested.type, userChanged.type];

/**
 * The user's leaving is heard first: work that gives up at the same moment would still go on to its next step. Whoever waits
 * for such work has heard of it too before this ends, or would begin something that no leaving ends any more.
 */
export function* untilUserLeaves(work: () => Generator) {
  const outcome = yield* race({ userLeft: take(USER_LEAVES), done: call(work) });
  if (outcome.userLeft) yield* call(() => Promise.resolve());
  return outcome;
}

/** Long work that ends where it stands when the user leaves. */
export const withLogoutRace = <Args extends unknown[]>(saga: (...args: Args) => Generator) =>
  function* (...args: Args) {
    yield* untilUserLeaves(() => saga(...args));
  };
