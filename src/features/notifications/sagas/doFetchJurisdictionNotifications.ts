import { isPlainObject } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { fetchJurisdictionNotifications } from '@/api/airspace';
import { stringHashCode } from '@/core/ids';
import { callPlatform } from '@/store/sagas/callPlatform';
import { userWorker } from '@/store/sagas/userWorker';
import { updateEnhancedNotification } from '../actions';
import { getAllEnhancedNotifications } from '../selectors';
import type { EnhancedNotification, JurisdictionNotification, ServerJurisdictionNotification } from '../types';

/** Stores the notifications and keeps which were read. They have no ids and are recognised by their exact content. */
function* checkNewNotifications(reply: EnhancedNotification<ServerJurisdictionNotification>) {
  const records = yield* select(getAllEnhancedNotifications);
  const held = records.find(({ jurisdictionCode }) => jurisdictionCode === reply.jurisdictionCode)?.notifications;
  const notifications = (reply.notifications ?? []).filter(isPlainObject).map((sent): JurisdictionNotification => {
    const hashCode = stringHashCode(JSON.stringify(sent));
    const known = held?.find((one) => one.hashCode === hashCode);
    const flags = (sent.operatorTypes ?? []).map((type) => [type, known?.[type] ?? false]);
    return { ...Object.fromEntries(flags), ...sent, hashCode };
  });
  yield* put(updateEnhancedNotification({ ...reply, notifications }));
}

export const doFetchJurisdictionNotifications = userWorker({
  *doFetchJurisdictionNotifications(jurisdictionCode: string, time: string) {
    const reply = yield* callPlatform((headers) => fetchJurisdictionNotifications(jurisdictionCode, time, headers));
    yield* call(checkNewNotifications, reply);
  },
});
