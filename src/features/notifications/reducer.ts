import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { followMove } from '@/features/missions/rules/moves';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from './actions';
import { initialNotificationsState, type MissionNotification } from './types';

const placeOf = (records: MissionNotification[], wanted: { missionId: MissionId; channelId?: string }) =>
  records.findIndex(
    ({ missionId, channelId }) => missionId === wanted.missionId || (channelId && channelId === wanted.channelId),
  );

export const notificationsReducer = createReducer(initialNotificationsState, (on) =>
  on
    .addCase(actions.addDisclaimerUserId, (state, { payload: { jurisdiction, userId } }) => {
      state.disclaimerList ??= [];
      const entry = state.disclaimerList.find((one) => one.jurisdiction === jurisdiction);
      if (!entry) state.disclaimerList.push({ jurisdiction, userIds: [userId] });
      else if (!entry.userIds.includes(userId)) entry.userIds.push(userId);
    })
    .addCase(actions.updateEnhancedNotification, ({ enhancedNotifications: list }, { payload }) => {
      const record = payload.enhancedNotification;
      const place = list.findIndex(({ jurisdictionCode }) => jurisdictionCode === record.jurisdictionCode);
      list[place < 0 ? list.length : place] = record;
    })
    .addCase(actions.updateNotificationReadFlag, (state, { payload: { jurisdiction, operatorType, hasRead } }) => {
      const record = state.enhancedNotifications.find(({ jurisdictionCode }) => jurisdictionCode === jurisdiction);
      for (const notification of record?.notifications ?? [])
        if (operatorType in notification) notification[operatorType] = hasRead;
    })

    .addCase(actions.killMissionNotification, ({ missionNotifications: records }, { payload }) => {
      const place = placeOf(records, payload);
      if (place >= 0) records.splice(place, 1);
    })
    .addCase(updatePostedOfflineMissionCandidate, ({ missionNotifications: records }, { payload: move }) => {
      for (const [place, record] of records.entries()) records[place] = followMove(record, move);
    })
    .addCase(updateFlightLogOnBackup, ({ missionNotifications: records }, { payload: { id, originalMissionId } }) => {
      for (const record of records) if (record.missionId === originalMissionId) record.missionId = id;
    })

    .addCase(actions.setFcmToken, (state, { payload }) => {
      state.fcmToken = payload.fcmToken;
    })
    .addCase(actions.setApnsToken, (state, { payload }) => {
      state.localAPNSToken = payload.localAPNSToken;
    })

    .addCase(actions.storeAllUserNotifications, (state, { payload }) => {
      state.userNotifications = payload.notifications;
    })
    .addCase(actions.clearAllUserNotifications, (state) => {
      state.userNotifications = [];
    })
    .addCase(actions.markUserNotificationAsReadOffline, (state, { payload }) => {
      const entry = state.userNotifications.find(({ id }) => id === payload.notificationId);
      if (entry) entry.markAsReadOffline = payload.markAsReadOffline;
    })
    .addCase(actions.markAllUserNotificationsAsReadOffline, (state) => {
      for (const entry of state.userNotifications)
        entry.markAsReadOffline = !entry.read || Boolean(entry.markAsReadOffline);
    })
    .addCase(actions.updateCurrentPage, (state, { payload }) => {
      state.currentPage = payload.page;
    })

    .addCase(logoutUser, () => initialNotificationsState)
    .addCase(userChanged, () => initialNotificationsState)
    .addMatcher(
      isAnyOf(actions.initiateMissionNotification, actions.updateMissionNotification),
      ({ missionNotifications: records }, { payload }) => {
        const { channelId = '', missionId, missionName, sortieNumber, startTime, triggerId = '' } = payload;
        const record = { channelId, missionId, missionName, sortieNumber, startTime, triggerId };
        const place = placeOf(records, payload);
        if (place >= 0) records[place] = record;
        else if (channelId) records.push({ ...record, startTime: startTime ?? '' });
      },
    ),
);
