import { takeLatest } from 'typed-redux-saga';
import { stopMapStyleLoading } from '@/features/asyncState/actions';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import { getRawMapStyle, setNoticeLayerForcedMode } from '../actions';
import { doGetRawMapStyle } from './doGetRawMapStyle';
import { onSetForcedMode } from './onSetForcedMode';

export function* mapStyleRoot() {
  yield* takeLatest(
    getRawMapStyle,
    worker('doGetRawMapStyle', withLogoutRace(doGetRawMapStyle), { done: stopMapStyleLoading() }),
  );
  yield* takeLatest(setNoticeLayerForcedMode, worker('onSetForcedMode', onSetForcedMode));
}
