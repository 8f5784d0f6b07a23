import { call, put, select } from 'typed-redux-saga';
import { startNotficationUserNotificationsLoading } from '@/features/asyncState/actions';
import { nextPage, PAGE_SIZE } from '../../rules/userNotifications';
import { getAllUserNotifications, getCanReachNotifications, getNotifyingOrgId } from '../../selectors';
import { doFetchUserNotificationsPerPage } from './doFetchUserNotificationsPerPage';

export function* doFetchUserNotificationsOnLoadMore() {
  if (!(yield* select(getCanReachNotifications))) return;
  yield* put(startNotficationUserNotificationsLoading());
  const page = nextPage(yield* select(getAllUserNotifications), yield* select(getNotifyingOrgId));
  yield* call(doFetchUserNotificationsPerPage, page, PAGE_SIZE);
}
