import { buffers, type Channel, channel } from 'redux-saga';
import { call, delay, put, race, take } from 'typed-redux-saga';
import { downloadFile } from '@/api/fileTransfers';
import { getRequestHeaders } from '@/api/headers';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError, normalizeError } from '@/core/errors';
import * as actions from '../../actions';
import { baseDirectoryExists, downloadPathOf } from '../../service/attachmentFiles';

const PROGRESS_INTERVAL = 200;

const OF_MISSION = {
  progressed: actions.downloadFileProgress,
  finished: actions.downloadFileFinished,
  failed: actions.downloadFileError,
};
const OF_AUTHORITY = {
  progressed: actions.downloadAuthorityAttachmentProgress,
  finished: actions.downloadAuthorityAttachmentFinished,
  failed: actions.downloadAuthorityAttachmentError,
};

type Wanted = { id: number; contentType: string; url: string; isAuthority?: boolean; limit?: number };

/** Reports the progress of a download. Ends if no data has arrived for as long as a request may take. */
function* report(percentages: Channel<number>, toAction: (percentage: number) => { type: string }) {
  while (true) {
    const { percentage } = yield* race({ percentage: take(percentages), silence: delay(API_REQUEST_TIMEOUT) });
    if (percentage === undefined) return true;
    yield* put(toAction(percentage));
    yield* delay(PROGRESS_INTERVAL);
  }
}

/** Downloads a file to the attachment folder and keeps its record up to date. A failure is noted there and thrown. */
export function* download({ id, contentType, url, isAuthority, limit }: Wanted) {
  const { progressed, finished, failed } = isAuthority ? OF_AUTHORITY : OF_MISSION;
  const percentages = channel<number>(buffers.sliding(1));
  const onProgress = (received: number, expected: number) =>
    percentages.put(expected > 0 ? Math.min((received / expected) * 100, 100) : 0);
  yield* put(progressed(id, 0));
  try {
    const path = downloadPathOf(id, contentType);
    const headers = yield* call(getRequestHeaders);
    yield* call(baseDirectoryExists);
    const first = yield* race({
      done: call(downloadFile, { url, path, contentType, headers, onProgress }),
      stalled: call(report, percentages, (percentage: number) => progressed(id, percentage)),
      ...(limit ? { late: delay(limit) } : {}),
    });
    if (!('done' in first)) throw new AerowyndError(CustomErrorName.TIMEOUT);
    yield* put(finished(id, path));
  } catch (failure) {
    yield* put(failed(id, normalizeError(failure).message));
    throw failure;
  }
}
