import { call, delay, put, select } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { evaluateNetworkState, getNetworkStateDescription } from '@/core/network';
import { network } from '@/platform/network';
import { checkDeviceConnection } from '../actions';
import { isOldAndroid } from '../rules/oldAndroid';
import { getNetworkConnected } from '../selectors';

const POLL_INTERVAL = 10000;

/**
 * Checks the network state regularly, as old Android versions do not report every change. The result is not tested
 * with a request to the server.
 */
export function* pollNetworkStateForOldAndroid() {
  if (!isOldAndroid()) return;
  while (true) {
    yield* delay(POLL_INTERVAL);
    try {
      const state = evaluateNetworkState(yield* call(network.current));
      if (state.isConnected === (yield* select(getNetworkConnected))) continue;
      yield* put(checkDeviceConnection(state.isConnected));
      logMessage(`Polling detected network change: ${getNetworkStateDescription(state)}`, Severity.Info);
    } catch (failure) {
      logException(failure, 'Network polling error');
    }
  }
}
