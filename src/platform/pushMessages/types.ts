export type PushMessage = { data: Record<string, string> };

export type PushMessages = {
  /** Registers the device and completes with its token. */
  register(): Promise<string>;
  /** No message is handed on from here to the next registration, even when this fails. */
  unregister(): Promise<void>;
  /** Empty while the device is not registered. */
  token(): Promise<string>;
  /** Empty outside iOS. */
  apnsToken(): Promise<string>;
  deleteToken(): Promise<void>;
  /** For messages in the foreground and in the background; once, before the root component is registered. */
  onMessage(handler: (message: PushMessage) => Promise<void>): void;
};
