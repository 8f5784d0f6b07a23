const { constants, emit, emitter, fakeExpoModules, fakeNativeModules, isAndroid, phone } = require('../native');

/** The notifications that are shown, by id. */
phone.notifications = new Map();
/** The notifications that are scheduled, by id, each with its `trigger`. */
phone.scheduledNotifications = new Map();
/** The categories of iOS. */
phone.notificationCategories = [];
/** Android's channels, by id. `hasService` marks one whose notification belongs to a running service. */
phone.channels = new Map();
/** Whether Android's drawer with the notifications is open. */
phone.isDrawerOpen = false;

const DISPLAYED = 1;
const TRIGGER = 2;
const DELIVERED = 3;

const ofPlatform = isAndroid
  ? {
      hideNotificationDrawer: () => {
        phone.isDrawerOpen = false;
      },
      stopForegroundService: async () => {
        for (const [id, { android }] of phone.notifications) {
          if (!android?.asForegroundService) continue;
          phone.notifications.delete(id);
          phone.channels.get(android.channelId).hasService = false;
        }
      },
      cancelAllNotificationsWithIds: async (ids, type) => {
        for (const id of ids) {
          if (type !== TRIGGER) phone.notifications.delete(id);
          if (type !== DISPLAYED) phone.scheduledNotifications.delete(id);
        }
      },
    }
  : {
      cancelDisplayedNotification: async (id) => void phone.notifications.delete(id),
      cancelTriggerNotification: async (id) => void phone.scheduledNotifications.delete(id),
      setNotificationCategories: async (categories) => {
        phone.notificationCategories = categories;
      },
    };

fakeExpoModules({
  NotificationsServerRegistrationModule: { getRegistrationInfoAsync: () => null },
});

fakeNativeModules({
  NotifeeApiModule: {
    ...emitter,
    ...constants({ ANDROID_API_LEVEL: 35 }),
    getInitialNotification: async () => null,
    getChannels: async () => [...phone.channels.values()],
    createChannel: async (channel) => void phone.channels.set(channel.id, channel),
    deleteChannel: async (id) => {
      if (phone.channels.get(id)?.hasService)
        throw new Error(`Not allowed to delete channel ${id} with a foreground service`);
      phone.channels.delete(id);
    },
    displayNotification: async (notification) => {
      if (notification.android?.asForegroundService)
        phone.channels.get(notification.android.channelId).hasService = true;
      phone.notifications.set(notification.id, notification);
      // In the background the event comes in another way.
      if (phone.appState === 'active')
        emit('app.notifee.notification-event', { type: DELIVERED, detail: { notification } });
    },
    createTriggerNotification: async (notification, trigger) =>
      void phone.scheduledNotifications.set(notification.id, { ...notification, trigger }),
    cancelAllNotifications: async () => {
      phone.notifications.clear();
      phone.scheduledNotifications.clear();
    },
    ...ofPlatform,
  },
});
