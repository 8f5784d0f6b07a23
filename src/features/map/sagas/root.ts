import { takeLatest } from 'typed-redux-saga';
import { stopMapStyleLoading } from '@/features/asyncState/actions';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import { getRawMapStyle, setNoticeLayerForcedMode } from '../actions';
import { doGetRawMapStyle } from './doGetRawMapStyle';
import { onSetForcedMode } from './onSetForcedMode';

export function* mapStyleRoot() {
  yield* takeLatest(getRawMapStyle, userWorker({ doGetRawMapStyle }, { done: stopMapStyleLoading() }));
  yield* takeLatest(setNoticeLayerForcedMode, worker({ onSetForcedMode }));
}
