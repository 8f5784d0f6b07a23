const { fakeExpoModules, fakeNativeModules, isAndroid, phone } = require('../native');

/** The permissions that the user has granted. The user grants every request. */
phone.granted = new Set();
/** The permissions that the system no longer asks for, so that they stay refused. */
phone.blocked = new Set();
/** The pages of the system's settings that the app has opened. */
phone.settingsPages = [];

const permission = (name) => {
  const granted = phone.granted.has(name);
  const canAskAgain = !phone.blocked.has(name);
  const refusal = canAskAgain ? 'undetermined' : 'denied';
  return { granted, status: granted ? 'granted' : refusal, canAskAgain, expires: 'never' };
};
const grant = (name) => {
  if (!phone.blocked.has(name)) phone.granted.add(name);
  return permission(name);
};
const opening = (page) => async () => void phone.settingsPages.push(page);
const notifications = () => ({
  authorizationStatus: phone.granted.has('notifications') ? 1 : 0,
  android: { alarm: phone.blocked.has('alarm') ? 0 : 1 },
});

fakeExpoModules({
  ExpoCamera: {
    getCameraPermissionsAsync: () => permission('camera'),
    requestCameraPermissionsAsync: () => grant('camera'),
  },
  ExpoLocation: {
    getForegroundPermissionsAsync: () =>
      permission(isAndroid ? 'android.permission.ACCESS_FINE_LOCATION' : 'foreground'),
    getBackgroundPermissionsAsync: () => permission('background'),
    requestForegroundPermissionsAsync: () => grant('foreground'),
    requestBackgroundPermissionsAsync: () => grant('background'),
  },
});

fakeNativeModules({
  NotifeeApiModule: {
    getNotificationSettings: async () => notifications(),
    requestPermission: async () => grant('notifications') && notifications(),
    ...(isAndroid && { openAlarmPermissionSettings: opening('alarms') }),
  },
  [isAndroid ? 'IntentAndroid' : 'LinkingManager']: { openSettings: opening('app') },
  ...(isAndroid && {
    PermissionsAndroid: {
      checkPermission: async (name) => phone.granted.has(name),
      requestMultiplePermissions: async (names) =>
        Object.fromEntries(names.map((one) => [one, grant(one).granted ? 'granted' : 'never_ask_again'])),
    },
  }),
});
