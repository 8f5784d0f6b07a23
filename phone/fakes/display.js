const {
  constants,
  emit,
  emitFromExpoModule,
  fakeExpoModules,
  fakeNativeModules,
  isAndroid,
  nothing,
  phone,
} = require('../native');

phone.isSplashHeld = false;
const hideSplash = () => {
  phone.isSplashHeld = false;
};

const PORTRAIT_UP = 1;
const LANDSCAPE_LEFT = 3;
let orientation = PORTRAIT_UP;

fakeExpoModules({
  ExpoSplashScreen: {
    setOptions: nothing,
    preventAutoHideAsync: () => {
      phone.isSplashHeld = true;
    },
    hide: hideSplash,
    hideAsync: hideSplash,
  },
  ExpoScreenOrientation: {
    lockAsync: nothing,
    getOrientationAsync: () => orientation,
    getOrientationLockAsync: () => 0,
  },
  ExpoKeepAwake: { activate: nothing, deactivate: nothing },
  ExpoAsset: { downloadAsync: () => 'file:///cache/asset' },
  ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: nothing },
});

const frame = { x: 0, y: 0, width: 390, height: 844 };
const size = { width: 390, height: 844, scale: 3, fontScale: 1 };

phone.turn = (isSideways) => {
  orientation = isSideways ? LANDSCAPE_LEFT : PORTRAIT_UP;
  const now = isSideways ? { ...size, width: size.height, height: size.width } : size;
  emit('didUpdateDimensions', { window: now, screen: now });
  if (!isAndroid)
    emitFromExpoModule('ExpoScreenOrientation', 'expoDidUpdateDimensions', { orientationInfo: { orientation } });
};

fakeNativeModules({
  DeviceInfo: constants({ Dimensions: { window: size, screen: size } }),
  RNCSafeAreaContext: constants({
    initialWindowMetrics: { frame, insets: { top: 47, right: 0, bottom: 34, left: 0 } },
  }),
});
