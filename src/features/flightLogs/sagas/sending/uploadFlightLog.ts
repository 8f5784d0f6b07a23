import { call, put, select } from 'typed-redux-saga';
import { flightLogUrlOf, uploadingFlightLog } from '@/api/flightLogs';
import { logException } from '@/core/logging';
import type { Session } from '@/core/tokens';
import { headersIn } from '@/features/attachments/sagas/sending/headersIn';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { flightLogUploadFailed, flightLogUploadStarted, flightLogUploadSuccess } from '../../actions';
import { getFlightLogList } from '../../selectors';
import { getFlightLogPlace } from './places';

/**
 * Uploads the app's copy of a log, with the latest ids of its mission and flight. Returns false after a failure; never
 * throws.
 */
export function* uploadFlightLog(path: string, session: Session) {
  yield* put(flightLogUploadStarted(path));
  let isSent = false;
  try {
    const headers = yield* call(headersIn, session);
    const log = (yield* select(getFlightLogList)).find((stored) => stored.path === path);
    const place = log && (yield* select(getFlightLogPlace, log));
    if (!log || !place) return true; // it has moved to a backup, whose flights have no ids yet
    yield* call(uploadingFlightLog, path, flightLogUrlOf(log, place), log.contentType, headers);
    isSent = true;
  } catch (failure) {
    yield* call(logException, failure, `Uploading flight log ${path}`);
  } finally {
    yield* put(isSent ? flightLogUploadSuccess(path) : flightLogUploadFailed(path));
  }
  yield* call(writeState);
  return isSent;
}
