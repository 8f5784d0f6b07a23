import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { postPushNotificationToken } from '@/api/notifications';
import { callServer } from '@/store/sagas/callServer';
import { setApnsToken, setFcmToken } from '../../actions';
import { getIsPushEnabled } from '../../selectors';
import {
  dropTokenOnDevice,
  registerDeviceForMessaging,
  retrieveAPNSToken,
  retrieveFcmToken,
} from '../../service/pushTokens';
import { dropTokenOnServer } from './dropTokenOnServer';

/**
 * Registers the device for push messages, always with a new token: the server may know the old one as another user's.
 */
export function* doInitFcmTokenRegistration() {
  if (!(yield* select(getIsPushEnabled))) {
    // Without a logout in between, the previous user's messages would still arrive.
    if (yield* call(retrieveFcmToken)) yield* call(dropTokenOnDevice);
    return;
  }
  const headers = yield* call(getRequestHeaders);
  yield* put(setApnsToken(yield* call(retrieveAPNSToken)));
  const old = yield* call(retrieveFcmToken);
  if (old) {
    yield* call(dropTokenOnServer, old, headers, 'doInitFcmTokenRegistration');
    yield* call(dropTokenOnDevice);
  }
  const token = yield* call(registerDeviceForMessaging);
  yield* put(setFcmToken(token));
  if (token) yield* callServer(() => postPushNotificationToken({ token }, headers));
}
