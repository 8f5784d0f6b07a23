import { app } from '@/core/app';
import { localNotifications } from '@/platform/localNotifications';
import type { LocalNotification } from '@/platform/localNotifications/types';
import { OV_GENERAL_CHANNEL_ID } from '../rules/channels';
import { listenToNotifications } from './notificationEvents';

const message: LocalNotification = { id: 'message', android: { channelId: OV_GENERAL_CHANNEL_ID } };
const reminder: LocalNotification = { id: 'reminder', android: { channelId: 'mission-1', autoCancel: false } };

test('"Continue" only closes the drawer; a message from the server refreshes the list', async () => {
  const dispatch = jest.spyOn(app, 'dispatch').mockImplementation((action) => action);
  const closeDrawer = jest.spyOn(localNotifications, 'closeDrawer');
  listenToNotifications();

  await localNotifications.show(reminder);
  window.device.notifications.press('reminder', 'end-flying');
  expect(closeDrawer).not.toHaveBeenCalled();
  window.device.notifications.press('reminder', 'continue-flying');
  window.device.appState.set('background');
  window.device.notifications.press('reminder', 'continue-flying');
  expect(closeDrawer).toHaveBeenCalledTimes(2);
  window.device.appState.set('active');
  expect(dispatch).not.toHaveBeenCalled();

  await localNotifications.show(message);
  window.device.notifications.press('message');
  expect(dispatch.mock.calls).toEqual([
    [{ type: 'fetch_all_user_notifications' }],
    [{ type: 'fetch_all_user_notifications' }],
  ]);
});
