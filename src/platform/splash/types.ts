/** The picture that covers the app from its launch. It stays until the first screen hides it. */
export type Splash = {
  /** With a fade; does nothing when it is hidden already. */
  hide(): Promise<void>;
};
