const { constants, fakeExpoModules, fakeNativeModules, isAndroid } = require('../native');

fakeExpoModules({
  ExponentConstants: { executionEnvironment: 'bare', manifest: { scheme: 'orvane' } },
  ExpoApplication: {
    applicationName: 'Orvane',
    nativeApplicationVersion: '0.0.1',
    nativeBuildVersion: '1',
    androidId: 'a1b2c3',
    getIosIdForVendorAsync: () => 'A1-B2-C3',
  },
  ExpoDevice: {
    manufacturer: isAndroid ? 'Google' : 'Apple',
    modelName: 'Phone',
    osName: isAndroid ? 'Android' : 'iOS',
    osVersion: isAndroid ? '15' : '18.0',
    platformApiLevel: isAndroid ? 35 : undefined,
    deviceType: 1,
    hasPlatformFeatureAsync: () => true,
  },
  ExpoLocalization: {
    getLocales: () => [{ languageTag: 'en-AU' }],
    getCalendars: () => [{ timeZone: 'Australia/Sydney' }],
  },
});

fakeNativeModules({
  PlatformConstants: constants({
    Version: 35,
    osVersion: '18.0',
    reactNativeVersion: { major: 0, minor: 86, patch: 3 },
  }),
});
