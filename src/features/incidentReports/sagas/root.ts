import { all, call, select, takeEvery } from 'typed-redux-saga';
import { removeQuietly } from '@/features/attachments/service/attachmentFiles';
import { worker } from '@/store/sagas/worker';
import { cancelPhotos, deletePhoto, discardIncidentReport, setInvolvement } from '../actions';
import { getCancelledIncidentPhotos } from '../selectors';
import { createNewIncidentReport } from './createNewIncidentReport';

function* doDeletePhoto({ payload }: ReturnType<typeof deletePhoto>) {
  yield* call(removeQuietly, payload.photoUri);
}

function* doCancelPhotos() {
  const photos = yield* select(getCancelledIncidentPhotos);
  yield* all(photos.map(({ uri }) => call(removeQuietly, uri)));
}

export function* incidentReportsRoot() {
  yield* takeEvery(setInvolvement, createNewIncidentReport);
  yield* takeEvery(deletePhoto, worker({ doDeletePhoto }));
  yield* takeEvery([cancelPhotos, discardIncidentReport], worker({ doCancelPhotos }));
}
