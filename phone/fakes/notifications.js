const { constants, emitter, fakeExpoModules, fakeNativeModules, nothing, phone } = require('../native');

/** What is shown, by id. */
phone.notifications = new Map();
/** Android's, by id. `hasService` marks one whose notification belongs to a running service. */
phone.channels = new Map();

fakeExpoModules({
  ExpoBackgroundNotificationTasksModule: { registerTaskAsync: nothing },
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
    displayNotification: async (notification) => void phone.notifications.set(notification.id, notification),
    cancelAllNotifications: async () => phone.notifications.clear(),
  },
});
