import { put, select } from 'typed-redux-saga';
import { fetchUserNotifications } from '@/api/notifications';
import { callPlatform } from '@/store/sagas/callPlatform';
import { storeAllUserNotifications } from '../../actions';
import { mergePage } from '../../rules/userNotifications';
import { getAllUserNotifications, getNotifyingOrgId } from '../../selectors';

/**
 * Merges one page into the list as it is when the reply comes, with the marks that were set meanwhile. Gives whether it
 * has brought something new, or was the last.
 */
export function* doFetchUserNotificationsPerPage(page: number, pageSize: number) {
  const organisationId = yield* select(getNotifyingOrgId);
  const { results } = yield* callPlatform((headers) => fetchUserNotifications(page, pageSize, organisationId, headers));
  const held = yield* select(getAllUserNotifications);
  const merged = mergePage(held, { results, organisationId });
  yield* put(storeAllUserNotifications(merged));
  return merged.length > held.length || results.length < pageSize;
}
