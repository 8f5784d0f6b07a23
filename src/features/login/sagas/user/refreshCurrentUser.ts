import { put, select } from 'typed-redux-saga';
import { fetchAuthenticatedUser } from '@/api/authentication';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { callPlatform } from '@/store/sagas/callPlatform';
import { refreshCurrentUserSuccess } from '../../actions';
import { getAuthUser } from '../../selectors';

/** Updates the user's record and returns whether that worked. Never throws. */
export function* refreshCurrentUser() {
  if (!(yield* select(getNetworkConnected))) return false;
  try {
    const user = yield* callPlatform((headers) => fetchAuthenticatedUser(headers), {
      late: 'Refresh current user timed out',
    });
    if (!user) throw new AerowyndError('Refresh current user returned no user');
    if ((yield* select(getAuthUser))?.id !== user.id) return false;
    yield* put(refreshCurrentUserSuccess(user));
    return true;
  } catch (failure) {
    logException(failure, 'SAGA:refreshCurrentUser');
    return false;
  }
}
