const { emitFromExpoModule, fakeExpoModules, isAndroid, phone } = require('../native');

/**
 * The device's token, empty while it is not registered. Android gives another one after each registration; Apple's
 * stays the same.
 */
phone.pushToken = '';
/** False for an Android build without its configuration file. */
phone.hasPushService = true;

const tasks = new Set();
let given = 0;

const needService = () => {
  if (isAndroid && !phone.hasPushService) throw new Error('Unable to get Firebase Messaging instance.');
};

/** Sends a message that holds only data. Both systems pass it to the app's tasks, whether it is in front or not. */
phone.push = (fields) => {
  const data = isAndroid
    ? { data: { dataString: null, ...fields }, notification: null, messageId: 'message' }
    : { data: fields, notification: null, aps: { 'content-available': 1 } };
  for (const taskName of tasks) {
    const event = { data, error: null, executionInfo: { eventId: 'push', taskName } };
    emitFromExpoModule('ExpoTaskManager', 'TaskManager.executeTask', event);
  }
};

fakeExpoModules({
  ExpoBackgroundNotificationTasksModule: { registerTaskAsync: (name) => void tasks.add(name) },
  ExpoPushTokenManager: {
    getDevicePushTokenAsync: () => {
      needService();
      phone.pushToken ||= isAndroid ? `install:token-${++given}` : 'a1b2c3';
      return phone.pushToken;
    },
    unregisterForNotificationsAsync: () => {
      needService();
      phone.pushToken = '';
    },
  },
});
