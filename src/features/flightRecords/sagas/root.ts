import { takeEvery, takeLatest } from 'typed-redux-saga';
import { worker } from '@/store/sagas/worker';
import { navToAmendFlightRecordsScreen, saveInputTextBuffer } from '../actions';
import { doNavToAmendFlightRecordsScreen } from './doNavToAmendFlightRecordsScreen';
import { doSaveInputTextBuffer } from './doSaveInputTextBuffer';

export function* flightRecordsAmendmentRoot() {
  yield* takeEvery(navToAmendFlightRecordsScreen, worker({ doNavToAmendFlightRecordsScreen }));
  yield* takeLatest(saveInputTextBuffer, worker({ doSaveInputTextBuffer }));
}
