const { constants, fakeExpoModules, fakeNativeModules, nothing, phone } = require('../native');

phone.isSplashHeld = false;
const hideSplash = () => {
  phone.isSplashHeld = false;
};

fakeExpoModules({
  ExpoSplashScreen: {
    setOptions: nothing,
    preventAutoHideAsync: () => {
      phone.isSplashHeld = true;
    },
    hide: hideSplash,
    hideAsync: hideSplash,
  },
  ExpoScreenOrientation: { lockAsync: nothing, getOrientationAsync: () => 1, getOrientationLockAsync: () => 0 },
  ExpoKeepAwake: { activate: nothing, deactivate: nothing },
  ExpoAsset: { downloadAsync: () => 'file:///cache/asset' },
  ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: nothing },
});

const frame = { x: 0, y: 0, width: 390, height: 844 };
const size = { width: 390, height: 844, scale: 3, fontScale: 1 };

fakeNativeModules({
  DeviceInfo: constants({ Dimensions: { window: size, screen: size } }),
  RNCSafeAreaContext: constants({
    initialWindowMetrics: { frame, insets: { top: 47, right: 0, bottom: 34, left: 0 } },
  }),
});
