import { BASE_URL } from '@/core/config';
import type { ServerUserNotification } from '@/features/notifications/types';
import type { RequestHeaders } from './headers';
import { isRecordList, isRecordWith } from './replies';
import { send } from './send';

const TOKENS = `${BASE_URL}/mobileapi/user/pushNotifications`;
const NOTIFICATIONS = `${BASE_URL}/mobileapi/user/notifications`;

export const postPushNotificationToken = (body: { token: string }, headers: RequestHeaders) =>
  send('postPushNotificationToken', { method: 'POST', url: TOKENS, data: body, headers });

export const deletePushNotificationToken = (token: string, headers: RequestHeaders) =>
  send('deletePushNotificationToken', { method: 'DELETE', url: `${TOKENS}/${encodeURIComponent(token)}`, headers });

/** Fetches one page, counted from 0. */
export const fetchUserNotifications = (
  page: number,
  pageSize: number,
  organisationId: number | undefined,
  headers: RequestHeaders,
) =>
  send<{ results: ServerUserNotification[] }>(
    'fetchUserNotifications',
    { url: NOTIFICATIONS, params: { page, pageSize, organisationId }, headers },
    { isReply: isRecordWith({ results: isRecordList }) },
  );

/** Marks a notification as read. */
export const postUserNotification = (id: number, headers: RequestHeaders) =>
  send('postUserNotification', { method: 'POST', url: `${NOTIFICATIONS}/${encodeURIComponent(id)}`, headers });
