import type { UnknownAction } from '@reduxjs/toolkit';
import * as actions from './actions';
import { notificationsReducer } from './reducer';
import { initialNotificationsState, type UserNotification } from './types';

const after = (...list: UnknownAction[]) => list.reduce(notificationsReducer, initialNotificationsState);

test('a mission has one record, which is created only with a channel', () => {
  expect(after(actions.updateMissionNotification(1, 1)).missionNotifications).toEqual([]);
  const { missionNotifications } = after(
    actions.initiateMissionNotification('a', 1, 0),
    actions.initiateMissionNotification('b', 2, 0),
    actions.initiateMissionNotification('c', 3, 0),
    actions.updateMissionNotification(1, 2, 'now', 'Dam', 'd'),
    actions.killMissionNotification('b', 7),
  );
  expect(missionNotifications).toEqual([
    { channelId: 'd', missionId: 1, missionName: 'Dam', sortieNumber: 2, startTime: 'now', triggerId: '' },
    { channelId: 'c', missionId: 3, sortieNumber: 0, startTime: '', triggerId: '' },
  ]);
});

test('marks for read notifications and closed disclaimers change only the entries that they name', () => {
  const notice = { title: '', body: '', url: '', hashCode: 1 };
  const state = after(
    ...[7, 7, 8].map((userId) => actions.addDisclaimerUserId('AUS', userId)),
    actions.updateEnhancedNotification({ jurisdictionCode: 'AUS', searchTime: '', notifications: [] }),
    actions.updateEnhancedNotification({
      jurisdictionCode: 'AUS',
      searchTime: '',
      notifications: [{ ...notice, AU_REOC: false }, notice],
    }),
    actions.updateNotificationReadFlag('AUS', 'AU_REOC', true),
    actions.storeAllUserNotifications([{ read: true }, { read: false }] as UserNotification[]),
    actions.markAllUserNotificationsAsReadOffline(),
  );
  expect(state.disclaimerList).toEqual([{ jurisdiction: 'AUS', userIds: [7, 8] }]);
  expect(state.enhancedNotifications.map((record) => record.notifications)).toEqual([
    [{ ...notice, AU_REOC: true }, notice],
  ]);
  expect(state.userNotifications.map((entry) => entry.markAsReadOffline)).toEqual([false, true]);
});
