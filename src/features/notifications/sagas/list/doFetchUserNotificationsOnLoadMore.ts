import { call, put, select } from 'typed-redux-saga';
import { startNotficationUserNotificationsLoading } from '@/features/asyncState/actions';
import { lastPageToAsk, PAGE_SIZE } from '../../rules/userNotifications';
import { getAllUserNotifications, getCanReachNotifications, getNotifyingOrgId } from '../../selectors';
import { doFetchUserNotificationsPerPage } from './doFetchUserNotificationsPerPage';

/** What has come since the last look may have left a gap on any page after the first, which each full fetch brings. */
export function* doFetchUserNotificationsOnLoadMore() {
  if (!(yield* select(getCanReachNotifications))) return;
  yield* put(startNotficationUserNotificationsLoading());
  const last = lastPageToAsk(yield* select(getAllUserNotifications), yield* select(getNotifyingOrgId));
  for (let page = Math.min(1, last); page <= last; page++)
    if (yield* call(doFetchUserNotificationsPerPage, page, PAGE_SIZE)) return;
}
