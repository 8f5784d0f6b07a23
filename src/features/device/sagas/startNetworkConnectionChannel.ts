import { call, put, select } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import {
  evaluateNetworkState,
  getNetworkStateDescription,
  type NetworkState,
  validateActualConnectivity,
} from '@/core/network';
import { network } from '@/platform/network';
import { checkDeviceConnection } from '../actions';
import { isOldAndroid } from '../rules/oldAndroid';
import { getNetworkConnected } from '../selectors';
import { follow } from './follow';

const watchNetwork = (listener: (state: NetworkState) => void) => {
  const stop = network.watch((report) => listener(evaluateNetworkState(report)));
  network
    .current()
    .then((report) => listener(evaluateNetworkState(report)))
    .catch((failure) => logException(failure, 'Reading the network state'));
  return stop;
};

function* takeNetworkState(reported: NetworkState) {
  if (reported.isConnected === (yield* select(getNetworkConnected))) return;
  let state = reported;
  if (state.isConnected && isOldAndroid() && !(yield* call(validateActualConnectivity))) {
    logMessage(
      'A connection was reported, but nothing could be reached: the device counts as disconnected.',
      Severity.Warning,
    );
    state = { ...state, isConnected: false };
  }
  yield* put(checkDeviceConnection(state.isConnected));
  logMessage(
    `Network ${state.isConnected ? 'connected' : 'disconnected'} - ${getNetworkStateDescription(state)}`,
    state.isConnected ? Severity.Info : Severity.Warning,
  );
}

/** Stores each change of the network connection. */
export function* startNetworkConnectionChannel() {
  yield* call(follow<NetworkState>, watchNetwork, takeNetworkState);
}
