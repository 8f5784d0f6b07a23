import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { postUserNotification } from '@/api/notifications';
import { logException } from '@/core/logging';
import { callServer } from '@/store/sagas/callServer';
import { storeAllUserNotifications } from '../../actions';
import { markPosted } from '../../rules/userNotifications';
import { getAllUserNotifications, getCanReachNotifications } from '../../selectors';
import { stopLoading } from './stopLoading';

function* initPostUserNotification(id: number, headers: RequestHeaders) {
  try {
    yield* callServer(() => postUserNotification(id, headers));
    return true;
  } catch (failure) {
    yield* call(logException, failure, 'initPostUserNotification');
    return false;
  }
}

/** Sends which notifications were read. Each is stored as sent at once, as a newer sync may cancel this one. */
export function* doSyncUserNotifications() {
  try {
    if (!(yield* select(getCanReachNotifications))) return;
    const headers = yield* call(getRequestHeaders);
    for (const { id, markAsReadOffline } of yield* select(getAllUserNotifications))
      if (markAsReadOffline && (yield* call(initPostUserNotification, id, headers)))
        yield* put(storeAllUserNotifications(markPosted(yield* select(getAllUserNotifications), id)));
  } finally {
    yield* stopLoading();
  }
}
