const { emitFromExpoModule, fakeExpoModules, isAndroid, phone } = require('../native');

/** Empty while the device is not registered. Android gives another after each end; Apple's stays the same. */
phone.pushToken = '';
/** False for an Android build without its configuration file. */
phone.hasPushService = true;

const tasks = new Set();
let given = 0;

const needService = () => {
  if (isAndroid && !phone.hasPushService) throw new Error('Unable to get Firebase Messaging instance.');
};

/** A message of data alone. Both systems hand it to the app's tasks, whether it is in front or not. */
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
