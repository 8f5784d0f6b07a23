/** The picture that covers the app from its launch. It stays until the first screen hides it. */
export type Splash = {
  /** Fades the picture out; does nothing if it is hidden already. */
  hide(): Promise<void>;
};
