export type PushMessage = { data: Record<string, string> };

export type PushMessages = {
  /** Registers the device and completes with its token. */
  register(): Promise<string>;
  /** From this call until the next registration the app gets no message, even if the call fails. */
  unregister(): Promise<void>;
  /** Empty while the device is not registered. */
  token(): Promise<string>;
  /** Empty outside iOS. */
  apnsToken(): Promise<string>;
  deleteToken(): Promise<void>;
  /**
   * Sets the handler for messages in the foreground and the background. Call it once, before the root component is
   * registered.
   */
  onMessage(handler: (message: PushMessage) => Promise<void>): void;
};
