export type Nfc = {
  /** Can fail while the app is in the background. */
  isSupported(): Promise<boolean>;
  start(): Promise<void>;
  /** There is one listener for the whole app. A tag's id is upper-case hexadecimal. */
  setTagListener(listener: ((tagId: string) => void) | null): void;
  /** Starts reading tags. Call it on Android only: on iOS it would put the system's scanning sheet over the app. */
  registerTagEvent(): Promise<void>;
  unregisterTagEvent(): Promise<void>;
};
