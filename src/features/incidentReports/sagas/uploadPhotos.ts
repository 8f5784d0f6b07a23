import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { uploadIncidentPhoto } from '@/api/incidentReports';
import { stripUriPrefix } from '@/core/general';
import { logException } from '@/core/logging';
import { removeQuietly } from '@/features/attachments/service/attachmentFiles';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { files } from '@/platform/files';
import { settleIncidentPhoto } from '../actions';
import { getIncidentReportPhotos, getNewIncidentReport } from '../selectors';
import type { IncidentPhoto } from '../types';

/** "lost" means that the system has deleted the photo's file, so that it can never be sent. */
type Outcome = 'accepted' | 'failed' | 'lost';

function* upload(reportId: number, uri: string) {
  const path = stripUriPrefix(uri);
  try {
    if (!(yield* call(files.exists, path))) return 'lost';
    yield* call(uploadIncidentPhoto, reportId, path, yield* call(getRequestHeaders));
    return 'accepted';
  } catch (failure) {
    yield* call(logException, failure, 'Upload attachedment');
    return 'failed';
  }
}

/**
 * Tries to upload each photo once, in order, and removes the finished ones from the report. If the user changes the
 * report meanwhile, it becomes a new one and keeps its photos. Then only the photos in `sent` still go to the old one.
 */
export function* uploadPhotos(reportId: number, sent: IncidentPhoto[]) {
  const outcomes = new Map<string, Outcome>();
  function* isStillOpen() {
    return (yield* select(getNewIncidentReport)).id === reportId;
  }
  while (true) {
    const isOpen = yield* isStillOpen();
    const photo = (yield* select(getIncidentReportPhotos)).find(
      ({ uri }) => !outcomes.has(uri) && (isOpen || sent.some((one) => one.uri === uri)),
    );
    if (!photo) return [...outcomes.values()];
    const outcome = yield* call(upload, reportId, photo.uri);
    outcomes.set(photo.uri, outcome);
    if (outcome === 'failed' || !(yield* isStillOpen())) continue;
    yield* put(settleIncidentPhoto(photo.uri));
    yield* call(writeState);
    yield* call(removeQuietly, photo.uri);
  }
}
