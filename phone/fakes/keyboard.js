const { constants, emitter, fakeNativeModules, nothing } = require('../native');

fakeNativeModules({
  KeyboardController: {
    ...emitter,
    ...constants({ keyboardBorderRadius: 0 }),
    setInputMode: nothing,
    setDefaultMode: nothing,
    dismiss: nothing,
    setFocusTo: nothing,
    viewPositionInWindow: async () => ({ x: 0, y: 0, width: 390, height: 844 }),
  },
});
