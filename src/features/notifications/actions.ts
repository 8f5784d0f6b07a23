import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { EnhancedNotification, OperatorType, UserNotification } from './types';

export const addDisclaimerUserId = createAction(
  'update_disclaimer_user_id',
  (jurisdiction: string, userId: number) => ({ payload: { jurisdiction, userId } }),
);

export const updateEnhancedNotification = createAction(
  'update_enhanced_notifications',
  (enhancedNotification: EnhancedNotification) => ({ payload: { enhancedNotification } }),
);

export const updateNotificationReadFlag = createAction(
  'update_notification_read_flag',
  (jurisdiction: string, operatorType: OperatorType, hasRead: boolean) => ({
    payload: { jurisdiction, operatorType, hasRead },
  }),
);

// ---- Local notifications of running missions

export const initiateMissionNotification = createAction(
  'initiate_mission_notification',
  (
    channelId: string,
    missionId: MissionId,
    sortieNumber: number,
    missionName?: string,
    startTime?: string,
    triggerId?: string,
  ) => ({ payload: { channelId, missionId, sortieNumber, missionName, startTime, triggerId } }),
);

export const updateMissionNotification = createAction(
  'update_mission_notification',
  (
    missionId: MissionId,
    sortieNumber: number,
    startTime?: string,
    missionName?: string,
    channelId?: string,
    triggerId?: string,
    hasEnded?: boolean,
  ) => ({ payload: { missionId, sortieNumber, startTime, missionName, channelId, triggerId, hasEnded } }),
);

export const killMissionNotification = createAction(
  'kill_mission_notification',
  (channelId: string, missionId: MissionId, triggerId?: string) => ({ payload: { channelId, missionId, triggerId } }),
);

// ---- Push messaging

export const setFcmToken = createAction('set_fcm_token', (fcmToken: string) => ({ payload: { fcmToken } }));

export const setApnsToken = createAction('set_apns_token', (localAPNSToken: string) => ({
  payload: { localAPNSToken },
}));

export const initiateFcmTokenRegistration = createAction('initiate_fcm_token_registration');

// ---- The user's notifications

export const fetchAllUserNotifications = createAction('fetch_all_user_notifications');

export const storeAllUserNotifications = createAction(
  'store_all_user_notifications',
  (notifications: UserNotification[]) => ({ payload: { notifications } }),
);

export const clearAllUserNotifications = createAction('clear_all_user_notifications');

export const markUserNotificationAsReadOffline = createAction(
  'mark_user_notification_as_read_offline',
  (notificationId: number, markAsReadOffline: boolean) => ({ payload: { notificationId, markAsReadOffline } }),
);

export const markAllUserNotificationsAsReadOffline = createAction('mark_all_user_notifications_as_read_offline');

export const syncUserNotifications = createAction('sync_user_notifications');

export const fetchUserNotificationsLoadMore = createAction('fetch_user_notifications_load_more');

export const updateCurrentPage = createAction('update_current_page', (page: number) => ({ payload: { page } }));

/** Opens the mission of a notification. Null cancels the one that is still being loaded. */
export const selectMissionFromNotification = createAction(
  'SELECT_MISSION_FROM_NOTIFICATION',
  (missionId: MissionId | null) => ({ payload: { missionId } }),
);

export const NotificationsActions = {
  ADD_DISCLAIMER_USER_ID: addDisclaimerUserId.type,
  UPDATE_ENHANCED_NOTIFICATION: updateEnhancedNotification.type,
  UPDATE_NOTIFICATION_READ_FLAG: updateNotificationReadFlag.type,
  INITIATE_MISSION_NOTIFICATION: initiateMissionNotification.type,
  UPDATE_MISSION_NOTIFICATION: updateMissionNotification.type,
  KILL_MISSION_NOTIFICATION: killMissionNotification.type,
  SET_FCM_TOKEN: setFcmToken.type,
  SET_APNS_TOKEN: setApnsToken.type,
  INITIATE_FCM_TOKEN_REGISTRATION: initiateFcmTokenRegistration.type,
  FETCH_ALL_USER_NOTIFICATIONS: fetchAllUserNotifications.type,
  STORE_ALL_USER_NOTIFICATIONS: storeAllUserNotifications.type,
  CLEAR_ALL_USER_NOTIFICATIONS: clearAllUserNotifications.type,
  MARK_USER_NOTIFICATION_AS_READ_OFFLINE: markUserNotificationAsReadOffline.type,
  MARK_ALL_USER_NOTIFICATIONS_AS_READ_OFFLINE: markAllUserNotificationsAsReadOffline.type,
  SYNC_USER_NOTIFICATIONS: syncUserNotifications.type,
  FETCH_USER_NOTIFICATIONS_LOAD_MORE: fetchUserNotificationsLoadMore.type,
  UPDATE_CURRENT_PAGE: updateCurrentPage.type,
  SELECT_MISSION_FROM_NOTIFICATION: selectMissionFromNotification.type,
} as const;
