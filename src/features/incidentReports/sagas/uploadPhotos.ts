import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { uploadIncidentPhoto } from '@/api/incidentReports';
import { stripUriPrefix } from '@/core/general';
import { logException } from '@/core/logging';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { files } from '@/platform/files';
import { settleIncidentPhoto } from '../actions';
import { getIncidentReportPhotos, getNewIncidentReport } from '../selectors';
import type { IncidentPhoto } from '../types';

/** "lost" is a photo whose file the system has cleared away: it can never be sent. */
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
 * Tries each photo once, in order, and takes off the list what need not go again. Once the user has changed the report it
 * is a new one, which keeps its photos: only those that were `sent` with the old one still go there.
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
  }
}
