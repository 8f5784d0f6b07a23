import { fork, takeLatest } from 'typed-redux-saga';
import { stopNativeCapabilitiesIsLoadingDeviceInfo } from '@/features/asyncState/actions';
import { startWatchers } from '@/store/sagas/startWatchers';
import { worker } from '@/store/sagas/worker';
import { checkUserPostLogin, startLocation } from '../actions';
import { dimensionsChannel, initDeviceDimensions } from './dimensionsChannel';
import { doStartLocation } from './doStartLocation';
import { getDeviceInfo } from './getDeviceInfo';
import { locationEnabledChannel } from './locationEnabledChannel';
import { maybeUpdateUserIdentification } from './maybeUpdateUserIdentification';
import { pollNetworkStateForOldAndroid } from './pollNetworkStateForOldAndroid';
import { startNetworkConnectionChannel } from './startNetworkConnectionChannel';
import { uiOrientationChannel } from './uiOrientationChannel';

const channels = {
  'Dimensions channel': dimensionsChannel,
  'Forking ui orientation channel': uiOrientationChannel,
  'Forking network connection channel': startNetworkConnectionChannel,
  'Forking network polling': pollNetworkStateForOldAndroid,
};

export function* deviceRoot() {
  yield* fork(worker({ initDeviceDimensions }));
  yield* startWatchers(channels);
  yield* fork(worker({ 'Forking location channel': locationEnabledChannel }));
  yield* fork(worker({ getDeviceInfo }, { done: stopNativeCapabilitiesIsLoadingDeviceInfo() }));
  yield* takeLatest(startLocation, worker({ doStartLocation }));
  yield* takeLatest(checkUserPostLogin, worker({ maybeUpdateUserIdentification }));
}
