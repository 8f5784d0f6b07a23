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

/** Always with a fresh token: the one that the device holds may be known to the server as another person's. */
export function* doInitFcmTokenRegistration() {
  if (!(yield* select(getIsPushEnabled))) {
    // A change of person needs no logout, and the last one's messages would go on coming.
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
