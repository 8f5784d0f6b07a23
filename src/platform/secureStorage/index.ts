import * as SecureStore from 'expo-secure-store';
import type { SecureStorage, SecureStorageOptions } from './types';

const storeOptions = ({ service }: SecureStorageOptions): SecureStore.SecureStoreOptions => ({
  keychainService: service,
  // Readable while the phone is locked, because uploads continue then and need the tokens. Never restored to another
  // phone, which the server would take for this one.
  keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
});

export const secureStorage = {
  get: (key, options) => SecureStore.getItemAsync(key, storeOptions(options)).catch(() => null),
  set: (key, text, options) => SecureStore.setItemAsync(key, text, storeOptions(options)),
  remove: (key, options) => SecureStore.deleteItemAsync(key, storeOptions(options)),
} satisfies SecureStorage;
