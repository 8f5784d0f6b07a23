const { constants, emit, emitter, fakeNativeModules, isAndroid, phone } = require('../native');

let isReading = false;

fakeNativeModules({
  NfcManager: {
    ...emitter,
    ...constants({}),
    isSupported: (_technology, callback) => callback(null, true),
    start: (callback) => callback(),
    registerTagEvent: (options, callback) => {
      if (!isAndroid) phone.problems.push("The system's scanning sheet covers the app");
      if (typeof options.isReaderModeEnabled !== 'boolean') throw new Error('NoSuchKeyException: isReaderModeEnabled');
      isReading = true;
      callback();
    },
    unregisterTagEvent: (callback) => {
      if (!isAndroid) return callback('Not even registered');
      isReading = false;
      callback();
    },
  },
});

phone.nfc = {
  isReading: () => isReading,
  /** Holds a tag to the phone. It may have no id. */
  holdTag: (id) => isReading && emit('NfcManagerDiscoverTag', { id, techTypes: ['android.nfc.tech.NfcA'] }),
};
