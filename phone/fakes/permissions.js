const { fakeExpoModules, fakeNativeModules, isAndroid, phone } = require('../native');

/** The person grants whatever is asked for. */
phone.granted = new Set();

const permission = (name) => {
  const granted = phone.granted.has(name);
  return { granted, status: granted ? 'granted' : 'undetermined', canAskAgain: true, expires: 'never' };
};
const grant = (name) => phone.granted.add(name) && permission(name);
const notifications = () => ({
  authorizationStatus: phone.granted.has('notifications') ? 1 : 0,
  android: { alarm: 1 },
});

fakeExpoModules({
  ExpoCamera: {
    getCameraPermissionsAsync: () => permission('camera'),
    requestCameraPermissionsAsync: () => grant('camera'),
  },
  ExpoLocation: {
    getForegroundPermissionsAsync: () => permission('foreground'),
    getBackgroundPermissionsAsync: () => permission('background'),
    requestForegroundPermissionsAsync: () => grant('foreground'),
    requestBackgroundPermissionsAsync: () => grant('background'),
  },
});

fakeNativeModules({
  NotifeeApiModule: {
    getNotificationSettings: async () => notifications(),
    requestPermission: async () => grant('notifications') && notifications(),
  },
  ...(isAndroid && {
    PermissionsAndroid: {
      checkPermission: async (name) => phone.granted.has(name),
      requestMultiplePermissions: async (names) => Object.fromEntries(names.map((one) => [one, grant(one).status])),
    },
  }),
});
