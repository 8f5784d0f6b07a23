const { constants, emit, emitter, fakeNativeModules, nothing, phone } = require('../native');

phone.appState ??= 'active';
phone.setAppState = (state) => {
  phone.appState = state;
  emit('appStateDidChange', { app_state: state });
};

fakeNativeModules({
  AppState: { ...emitter, ...constants({ initialAppState: phone.appState }), getCurrentAppState: nothing },
  DeviceEventManager: { invokeDefaultBackPressHandler: nothing },
});
