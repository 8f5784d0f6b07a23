import { put } from 'typed-redux-saga';
import {
  stopNotificationUserNotificationsLoading,
  stopNotificationUserNotificationsSyncing,
} from '@/features/asyncState/actions';

/** While either flag is set, the panel shows nothing but "Loading...". */
export function* stopLoading() {
  yield* put(stopNotificationUserNotificationsSyncing());
  yield* put(stopNotificationUserNotificationsLoading());
}
