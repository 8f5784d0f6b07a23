const { fakeExpoModules, fakeNativeModules, isAndroid, phone } = require('../native');

phone.secrets = new Map();
/** The keys of the secrets that an iPhone's backup takes to another phone. */
phone.secretsInBackup = new Set();
phone.values = new Map();

const AFTER_FIRST_UNLOCK = 0;
const AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY = 1;

fakeExpoModules({
  ExpoSecureStore: {
    ...(!isAndroid && { AFTER_FIRST_UNLOCK, AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY }),
    getValueWithKeyAsync: (key, { keychainService }) => phone.secrets.get(`${keychainService} ${key}`) ?? null,
    setValueWithKeyAsync: (text, key, { keychainService, keychainAccessible }) => {
      if (!isAndroid && keychainAccessible !== AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY) phone.secretsInBackup.add(key);
      phone.secrets.set(`${keychainService} ${key}`, text);
    },
    deleteValueWithKeyAsync: (key, { keychainService }) => phone.secrets.delete(`${keychainService} ${key}`),
  },
});

fakeNativeModules({
  RNCAsyncStorage: {
    multiGet: (keys, answer) =>
      answer(
        null,
        keys.map((key) => [key, phone.values.get(key) ?? null]),
      ),
    multiSet: ([[key, text]], answer) => phone.values.set(key, text) && answer(null),
    multiRemove: ([key], answer) => {
      phone.values.delete(key);
      answer(null);
    },
  },
});
