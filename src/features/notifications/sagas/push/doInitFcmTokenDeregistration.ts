import { call, delay, race } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { logException } from '@/core/logging';
import { isPushNotificationEnabled } from '../../rules/isPushNotificationEnabled';
import { dropTokenOnDevice, retrieveFcmToken } from '../../service/pushTokens';
import { dropTokenOnServer } from './dropTokenOnServer';

// Milliseconds. Both steps need the network, and the whole logout, with deleting files, has only five seconds.
const SERVER_LIMIT = 2000;
const DEVICE_LIMIT = 500;

function* tellServer() {
  const headers = yield* call(getRequestHeaders);
  const token = yield* call(retrieveFcmToken);
  if (token) yield* call(dropTokenOnServer, token, headers, 'doInitFcmTokenDeregistration');
}

/** `featureFlags` are those that the personal organisation had before the logout emptied the store. */
export function* doInitFcmTokenDeregistration(featureFlags: readonly string[]) {
  if (!isPushNotificationEnabled(featureFlags)) return;
  try {
    yield* race([call(tellServer), delay(SERVER_LIMIT)]);
    // After the time limit, this continues in the background.
    yield* race([call(dropTokenOnDevice), delay(DEVICE_LIMIT)]);
  } catch (failure) {
    yield* call(logException, failure, 'doInitFcmTokenDeregistration');
  }
}
