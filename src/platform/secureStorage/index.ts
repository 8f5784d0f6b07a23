import * as SecureStore from 'expo-secure-store';
import type { SecureStorage, SecureStorageOptions } from './types';

const storeOptions = ({ service }: SecureStorageOptions): SecureStore.SecureStoreOptions => ({
  keychainService: service,
  // Uploads go on while the phone is locked, and need the tokens. Nothing goes with a backup to another phone, which
  // would then pass for this one.
  keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
});

export const secureStorage = {
  get: (key, options) => SecureStore.getItemAsync(key, storeOptions(options)).catch(() => null),
  set: (key, text, options) => SecureStore.setItemAsync(key, text, storeOptions(options)),
  remove: (key, options) => SecureStore.deleteItemAsync(key, storeOptions(options)),
} satisfies SecureStorage;
