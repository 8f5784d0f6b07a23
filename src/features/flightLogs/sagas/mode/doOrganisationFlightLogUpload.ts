import { call, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { FlightLog } from '../../types';
import { checkThenUpload } from '../sending/checkThenUpload';

/**
 * Uploads each log to the organisation that was selected when it was found. Logs that fail are sent again with the
 * next run.
 */
export function* doOrganisationFlightLogUpload() {
  if (!(yield* select(getNetworkConnected))) return;
  try {
    yield* call(checkThenUpload, ({ entityType }: FlightLog) => entityType === 'Organisation');
  } catch (failure) {
    yield* call(logException, failure, `Uploading attachment to organisation ${yield* select(getSelectedOrg)} error`);
  }
}
