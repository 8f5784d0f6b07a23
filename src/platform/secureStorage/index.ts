import * as SecureStore from 'expo-secure-store';
import type { SecureStorage, SecureStorageOptions } from './types';

const storeOptions = ({ service }: SecureStorageOptions): SecureStore.SecureStoreOptions => ({
  keychainService: service,
  // Uploads go on while the phone is locked, and need the tokens.
  keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK,
});

export const secureStorage = {
  get: (key, options) => SecureStore.getItemAsync(key, storeOptions(options)).catch(() => null),
  set: (key, text, options) => SecureStore.setItemAsync(key, text, storeOptions(options)),
  remove: (key, options) => SecureStore.deleteItemAsync(key, storeOptions(options)),
} satisfies SecureStorage;
