import { call, put, select } from 'typed-redux-saga';
import { flightLogUrlOf, uploadingFlightLog } from '@/api/flightLogs';
import { AerowyndError } from '@/core/errors';
import { isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import { noteSession } from '@/core/tokens';
import { headersIn } from '@/features/attachments/sagas/sending/headersIn';
import * as actions from '../../actions';
import { getBulkFlightLogList, getFindingDevice } from '../../selectors';
import { type BulkFlightLogList, HistoricalFlightsStatus } from '../../types';

/** Uploads the files directly from the drone app's folder. They are neither copied nor stored as logs. */
function* uploadOrgBulkFlightLog({ files }: Partial<BulkFlightLogList>, organisationId: number) {
  if (!files) throw new AerowyndError('No search has ended yet');
  const session = noteSession();
  const device = yield* select(getFindingDevice);
  for (const { fileName: name, lastModified, path, exists } of files) {
    if (exists) continue;
    const url = flightLogUrlOf({ name, lastModified, ...device }, { organisationId });
    // Get new headers for each file, because all uploads together may take longer than a token is valid.
    const headers = yield* call(headersIn, session);
    yield* call(uploadingFlightLog, path, url, 'application/vnd.dji.txt', headers);
    yield* put(actions.updateUploadingProgress());
  }
}

/** Uploads the files that the server did not have in the last search. Stops at the first file that fails. */
export function* doUploadHistoricalFlightLog() {
  const list = yield* select(getBulkFlightLogList);
  // Use the organisation for which the search was made. The user may have selected another one since.
  const organisationId = list?.organisationId;
  if (!list || !isServerRegisteredId(organisationId)) return;
  yield* put(actions.startUploadBulkFlightLogs(organisationId, true));
  try {
    yield* call(uploadOrgBulkFlightLog, list, organisationId);
    yield* put(actions.startUploadBulkFlightLogs(organisationId, false));
    yield* put(actions.updateHistoricalFlightStatus(HistoricalFlightsStatus.UPLOADED));
  } catch (failure) {
    yield* call(logException, failure, 'uploading org bulk flight log');
    yield* put(actions.setUploadBulkFlightLogsFailed(organisationId));
    yield* put(actions.updateHistoricalFlightStatus(HistoricalFlightsStatus.ERROR));
  }
}
