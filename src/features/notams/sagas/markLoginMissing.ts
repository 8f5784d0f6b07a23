import { put } from 'typed-redux-saga';
import { updateUserGenericCredentialsLog } from '@/features/login/actions';
import { DEFAULT_INTEGRATION } from '../rules/access';
import { getFailedIntegration, NOT_SETUP } from '../rules/notamFailures';

/** Makes the NOTAM section ask for the login at the provider that the error names. */
export function* markLoginMissing(error: unknown) {
  yield* put(updateUserGenericCredentialsLog(getFailedIntegration(error) ?? DEFAULT_INTEGRATION, true, NOT_SETUP));
}
