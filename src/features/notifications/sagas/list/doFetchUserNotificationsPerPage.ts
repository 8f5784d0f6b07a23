import { put, select } from 'typed-redux-saga';
import { fetchUserNotifications } from '@/api/notifications';
import { callPlatform } from '@/store/sagas/callPlatform';
import { storeAllUserNotifications } from '../../actions';
import { mergePage } from '../../rules/userNotifications';
import { getAllUserNotifications, getNotifyingOrgId } from '../../selectors';

/**
 * Fetches one page and merges it into the list, which may have changed during the request. Returns true if the page
 * contained something new or was the last one.
 */
export function* doFetchUserNotificationsPerPage(page: number, pageSize: number) {
  const organisationId = yield* select(getNotifyingOrgId);
  const { results } = yield* callPlatform((headers) => fetchUserNotifications(page, pageSize, organisationId, headers));
  const held = yield* select(getAllUserNotifications);
  const merged = mergePage(held, { results, organisationId });
  yield* put(storeAllUserNotifications(merged));
  return merged.length > held.length || results.length < pageSize;
}
