import { call } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { deletePushNotificationToken } from '@/api/notifications';
import { logException } from '@/core/logging';
import { callServer } from '@/store/sagas/callServer';

/** A failure is reported under the name of who asked, and stops nothing. */
export function* dropTokenOnServer(token: string, headers: RequestHeaders, caller: string) {
  try {
    yield* callServer(() => deletePushNotificationToken(token, headers));
  } catch (failure) {
    yield* call(logException, failure, `${caller} deletePushNotificationToken`);
  }
}
