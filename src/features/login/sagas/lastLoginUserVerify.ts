import { put, select } from 'typed-redux-saga';
import { resetAirspaceReducer } from '../../airspace/actions';
import { clearUpOrganisationList } from '../../missions/actions/list';
import { getHasPendingUploads } from '../../missions/selectors/pendingUploads';
import { clearUpOfflineModeData } from '../../offlineMode/actions';
import { updateLastLoginUser, userChanged } from '../actions';
import { getLastLoginUser } from '../selectors';
import type { AuthenticatedUser } from '../types';

/** Clears what belongs to the person who used the device before. Who calls it has asked about work that is not sent. */
export function* lastLoginUserVerify(user: AuthenticatedUser) {
  const last = yield* select(getLastLoginUser);
  // Work that waits on the device while nobody is known to have signed in has lost its mark, not its owner.
  const isOthers = last ? last.id !== user.id : !(yield* select(getHasPendingUploads));
  if (isOthers) {
    yield* put(clearUpOrganisationList());
    yield* put(userChanged());
    yield* put(clearUpOfflineModeData());
    yield* put(resetAirspaceReducer());
  }
  yield* put(updateLastLoginUser(user));
}
