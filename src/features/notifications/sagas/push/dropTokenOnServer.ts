import { call } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { deletePushNotificationToken } from '@/api/notifications';
import { logException } from '@/core/logging';
import { callServer } from '@/store/sagas/callServer';

/** Deletes the push token on the server. A failure is only logged, with the name of the caller. */
export function* dropTokenOnServer(token: string, headers: RequestHeaders, caller: string) {
  try {
    yield* callServer(() => deletePushNotificationToken(token, headers));
  } catch (failure) {
    yield* call(logException, failure, `${caller} deletePushNotificationToken`);
  }
}
