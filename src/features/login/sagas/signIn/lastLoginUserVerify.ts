import { put, select } from 'typed-redux-saga';
import { getMayBeEmptied } from '@/features/home/selectors/unsyncedData';
import { resetLaunchSync } from '@/features/missionSync/rules/launchSync';
import { updateLastLoginUser, userChanged } from '../../actions';
import { getLastLoginUser } from '../../selectors';
import type { AuthenticatedUser } from '../../types';

/** Clears the previous user's data if another user has signed in. The caller has to ask about unsent work first. */
export function* lastLoginUserVerify(user: AuthenticatedUser) {
  const last = yield* select(getLastLoginUser);
  // If the device does not know who signed in last, its unsent work may belong to this user and is kept.
  const isOthers = last ? last.id !== user.id : yield* select(getMayBeEmptied);
  if (isOthers) {
    yield* put(userChanged());
    resetLaunchSync();
  }
  yield* put(updateLastLoginUser(user));
}
