import { put, select } from 'typed-redux-saga';
import { postCredentials } from '@/api/authentication';
import { ApiError, InvalidOperation } from '@/core/errors';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchMissionAdditionalNotams } from '@/features/missions/actions/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { INVALID_CREDENTIALS_MESSAGE } from '@/features/notams/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import {
  type postUserGenericCredentials,
  updateUserGenericCredentialsLog,
  updatingUserGenericCredentials,
} from '../../actions';

const LATE = 'Update user generic credentials timeout';

/** Whether the NOTAM provider has refused the credentials. Errors about single fields come from the platform. */
const areRefused = (failure: unknown) =>
  failure instanceof InvalidOperation
    ? Object.keys(failure.fields).length === 0
    : failure instanceof ApiError && failure.status === 400;

/** Sends the platform the user's credentials for a provider of NOTAMs. */
export function* doPostUserGenericCredentials({ payload }: ReturnType<typeof postUserGenericCredentials>) {
  const { integration } = payload;
  try {
    if (!(yield* select(getNetworkConnected))) return;
    yield* put(updatingUserGenericCredentials(true));
    yield* callPlatform((headers) => postCredentials(payload, headers), { late: LATE });
    const missionId = yield* select(getCurrentMissionId);
    if (missionId !== null) yield* put(fetchMissionAdditionalNotams(missionId));
    yield* put(updateUserGenericCredentialsLog(integration, false));
  } catch (failure) {
    logException(failure, 'SAGA:doPostUserGenericCredentials');
    if (areRefused(failure))
      yield* put(updateUserGenericCredentialsLog(integration, true, INVALID_CREDENTIALS_MESSAGE));
  } finally {
    yield* put(updatingUserGenericCredentials(false));
  }
}
