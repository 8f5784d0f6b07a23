import { call, put, select } from 'typed-redux-saga';
import { startNotficationUserNotificationsLoading } from '@/features/asyncState/actions';
import { lastPageToAsk, PAGE_SIZE } from '../../rules/userNotifications';
import { getAllUserNotifications, getCanReachNotifications, getNotifyingOrgId } from '../../selectors';
import { doFetchUserNotificationsPerPage } from './doFetchUserNotificationsPerPage';

/** Starts at the second page each time, as notifications that have arrived since may have left gaps in the list. */
export function* doFetchUserNotificationsOnLoadMore() {
  if (!(yield* select(getCanReachNotifications))) return;
  yield* put(startNotficationUserNotificationsLoading());
  const last = lastPageToAsk(yield* select(getAllUserNotifications), yield* select(getNotifyingOrgId));
  for (let page = Math.min(1, last); page <= last; page++)
    if (yield* call(doFetchUserNotificationsPerPage, page, PAGE_SIZE)) return;
}
