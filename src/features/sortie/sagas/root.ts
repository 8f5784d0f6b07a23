import { all, call, select, takeEvery } from 'typed-redux-saga';
import { navigate } from '@/navigation/service/navigation';
import { files } from '@/platform/files';
import { worker } from '@/store/sagas/worker';
import { cancelInsuranceSetup, completeInsuranceSetup, deleteInsurancePhoto, showInsuranceSetup } from '../actions';
import { getInsuranceSetup } from '../selectors/insurance';
import { doCompleteInsuranceSetup } from './doCompleteInsuranceSetup';

/** If a photo cannot be deleted, it stays in the cache, which the system clears itself. */
const removePhoto = (uri: string) => files.remove(uri).catch(() => {});

function* doShowInsuranceSetup() {
  yield* call(() => navigate('insuranceSetup'));
}

function* doDeleteInsurancePhoto({ payload }: ReturnType<typeof deleteInsurancePhoto>) {
  yield* call(removePhoto, payload.uri);
}

function* doCancelInsuranceSetup() {
  const { photos } = yield* select(getInsuranceSetup);
  yield* all(photos.map(({ uri }) => call(removePhoto, uri)));
}

export function* insuranceRoot() {
  yield* takeEvery(showInsuranceSetup, worker({ doShowInsuranceSetup }));
  yield* takeEvery(deleteInsurancePhoto, worker({ doDeleteInsurancePhoto }));
  yield* takeEvery(completeInsuranceSetup, worker({ doCompleteInsuranceSetup }));
  yield* takeEvery(cancelInsuranceSetup, worker({ doCancelInsuranceSetup }));
}
