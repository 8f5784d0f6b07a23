// Plays the two outside services, for crash reports and product data. The app uses them only in a build that has their
// keys.
const { done, emitter, fakeNativeModules, nothing, phone } = require('../native');

/** `events` are the reports that would leave the device. */
phone.crashService = { isRunning: false, user: null, events: [] };
/** `calls` are the calls that were made while the user had agreed, each as its name and its first argument. */
phone.productService = { isOptedIn: false, calls: [] };

const { crashService, productService } = phone;
const none = async () => null;
const record = (name) => async (_token, first) => {
  if (productService.isOptedIn) productService.calls.push([name, first]);
};
const opt = (isIn) => async () => {
  productService.isOptedIn = isIn;
};

fakeNativeModules({
  RNSentry: {
    ...emitter,
    initNativeSdk: async () => {
      crashService.isRunning = true;
      return true;
    },
    closeNativeSdk: async () => {
      crashService.isRunning = false;
    },
    setUser: (user) => {
      crashService.user = user;
    },
    captureEnvelope: async (bytes) => {
      const [, { type }, event] = Buffer.from(bytes, 'base64').toString().trim().split('\n').map(JSON.parse);
      if (type === 'event') crashService.events.push(event);
      return true;
    },
    fetchNativeRelease: async () => ({ id: 'app.orvane', version: '0.0.1', build: '1' }),
    fetchNativeSdkInfo: none,
    fetchNativeDeviceContexts: none,
    fetchNativeAppStart: none,
    fetchNativeFrames: none,
    fetchModules: none,
    enableNativeFramesTracking: nothing,
    disableNativeFramesTracking: nothing,
    addBreadcrumb: nothing,
    setContext: nothing,
    setTag: nothing,
    setExtra: nothing,
    setActiveSpanId: nothing,
  },
  MixpanelReactNative: {
    initialize: done,
    optInTracking: opt(true),
    optOutTracking: opt(false),
    ...Object.fromEntries(['identify', 'track', 'set', 'reset'].map((name) => [name, record(name)])),
  },
});
