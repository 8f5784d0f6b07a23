import { Platform } from 'react-native';
import notifee, {
  AndroidCategory,
  AndroidImportance,
  AndroidNotificationSetting,
  AuthorizationStatus,
  type Event,
  EventType,
  type NotificationSettings as NativeSettings,
  TimeUnit,
  TriggerType,
} from 'react-native-notify-kit';
import {
  type Importance,
  type LocalNotification,
  type LocalNotifications,
  type NotificationEvent,
  TASK_ID,
} from './types';

const IMPORTANCE: Record<Importance, AndroidImportance> = {
  low: AndroidImportance.LOW,
  default: AndroidImportance.DEFAULT,
  high: AndroidImportance.HIGH,
};
const CATEGORY = { alarm: AndroidCategory.ALARM, email: AndroidCategory.EMAIL };

/** The icon that the build makes from `app.config.ts`. The launcher's icon would show as a white square. */
const SMALL_ICON = 'ic_notification';

const KINDS: Partial<Record<EventType, NotificationEvent['kind']>> = {
  [EventType.DELIVERED]: 'delivered',
  [EventType.PRESS]: 'press',
  [EventType.ACTION_PRESS]: 'actionPress',
  [EventType.DISMISSED]: 'dismissed',
};

const toNative = ({ android, ...notification }: LocalNotification) => ({
  ...notification,
  android: android && {
    smallIcon: SMALL_ICON,
    ...android,
    category: android.category && CATEGORY[android.category],
    importance: android.importance && IMPORTANCE[android.importance],
  },
});

const toSettings = ({ authorizationStatus, android }: NativeSettings) => ({
  isAuthorised: authorizationStatus >= AuthorizationStatus.AUTHORIZED,
  isAlarmEnabled: Platform.OS !== 'android' || android.alarm !== AndroidNotificationSetting.DISABLED,
});

const toEvent = ({ type, detail: { notification, pressAction } }: Event): NotificationEvent => ({
  kind: KINDS[type] ?? 'other',
  actionId: pressAction?.id,
  notification: notification && {
    id: notification.id ?? '',
    title: notification.title,
    body: notification.body,
    android: notification.android?.channelId ? { channelId: notification.android.channelId } : undefined,
    ios: { threadId: notification.ios?.threadId },
  },
});

export const localNotifications = {
  settings: async () => toSettings(await notifee.getNotificationSettings()),
  requestPermission: async () => toSettings(await notifee.requestPermission()),
  openAlarmSettings: () => notifee.openAlarmPermissionSettings(),

  createChannel: ({ importance = 'default', ...channel }) =>
    notifee.createChannel({ ...channel, importance: IMPORTANCE[importance] }),
  deleteChannel: (id) => notifee.deleteChannel(id),
  deleteAllChannels: async () => {
    // Keep the channel of the background task: Android ends an app whose service starts without its channel.
    for (const { id } of await notifee.getChannels())
      if (id !== TASK_ID) await notifee.deleteChannel(id).catch(() => {});
  },
  setCategories: (categories) => notifee.setNotificationCategories(categories),

  show: async (notification) => {
    await notifee.displayNotification(toNative(notification));
  },
  scheduleEvery: async (minutes, notification) => {
    const trigger = { type: TriggerType.INTERVAL as const, interval: minutes, timeUnit: TimeUnit.MINUTES };
    await notifee.createTriggerNotification(toNative(notification), trigger);
  },
  cancelDisplayed: (id) => notifee.cancelDisplayedNotification(id),
  cancelScheduled: (id) => notifee.cancelTriggerNotification(id),
  cancelAll: async () => {
    const first = await notifee.getInitialNotification();
    if (first?.notification.id) await notifee.cancelNotification(first.notification.id);
    await notifee.cancelAllNotifications();
  },
  closeDrawer: async () => notifee.hideNotificationDrawer(),

  onBackgroundEvent: (handler) => notifee.onBackgroundEvent((event) => handler(toEvent(event))),
  onForegroundEvent: (handler) => notifee.onForegroundEvent((event) => handler(toEvent(event))),
} satisfies LocalNotifications;
