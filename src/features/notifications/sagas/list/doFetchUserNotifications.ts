import { call, delay, put, select, take } from 'typed-redux-saga';
import {
  startNotficationUserNotificationsLoading,
  startNotficationUserNotificationsSyncing,
} from '@/features/asyncState/actions';
import { updateOrganisations } from '@/features/missions/actions/list';
import { getOrgList } from '@/features/missions/selectors/list';
import { syncUserNotifications, updateCurrentPage } from '../../actions';
import { PAGE_SIZE } from '../../rules/userNotifications';
import { getAllUserNotifications, getCanReachNotifications, getNotificationCurrentPage } from '../../selectors';
import { doFetchUserNotificationsPerPage } from './doFetchUserNotificationsPerPage';
import { stopLoading } from './stopLoading';

/** Milliseconds. If several fetches are requested within this time, only the last one is sent. */
const PAUSE = 400;

export function* doFetchUserNotifications() {
  // After a sign-in, this may run before the organisations are loaded, which say whether the user has notifications.
  if ((yield* select(getOrgList)).length === 0) yield* take(updateOrganisations);
  let isHandedOver = false;
  try {
    if (!(yield* select(getCanReachNotifications))) return;
    const held = yield* select(getAllUserNotifications);
    if (!held.some(({ markAsReadOffline }) => markAsReadOffline)) yield* put(updateCurrentPage(0));
    yield* put(startNotficationUserNotificationsSyncing());
    yield* put(startNotficationUserNotificationsLoading());
    yield* delay(PAUSE);
    const pages = (yield* select(getNotificationCurrentPage)) + 1;
    yield* call(doFetchUserNotificationsPerPage, 0, PAGE_SIZE * pages);
    yield* delay(PAUSE);
    yield* put(syncUserNotifications());
    isHandedOver = true; // the sync clears the flags
  } finally {
    if (!isHandedOver) yield* stopLoading();
  }
}
