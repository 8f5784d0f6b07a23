import { put, select } from 'typed-redux-saga';
import { getMayBeEmptied } from '@/features/home/selectors/unsyncedData';
import { resetLaunchSync } from '@/features/missionSync/rules/launchSync';
import { updateLastLoginUser, userChanged } from '../../actions';
import { getLastLoginUser } from '../../selectors';
import type { AuthenticatedUser } from '../../types';

/** Clears what belongs to the person who used the device before. Who calls it has asked about work that is not sent. */
export function* lastLoginUserVerify(user: AuthenticatedUser) {
  const last = yield* select(getLastLoginUser);
  // Unsent work on a device that has forgotten who signed in last may well be this user's.
  const isOthers = last ? last.id !== user.id : yield* select(getMayBeEmptied);
  if (isOthers) {
    yield* put(userChanged());
    resetLaunchSync();
  }
  yield* put(updateLastLoginUser(user));
}
