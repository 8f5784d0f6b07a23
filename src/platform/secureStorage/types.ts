export type SecureStorageOptions = {
  /** The keychain service on iOS, the file of the encrypted values on Android. */
  service: string;
};

export type SecureStorage = {
  /** Never fails: null when there is no value or it cannot be read. */
  get(key: string, options: SecureStorageOptions): Promise<string | null>;
  set(key: string, text: string, options: SecureStorageOptions): Promise<void>;
  remove(key: string, options: SecureStorageOptions): Promise<void>;
};
