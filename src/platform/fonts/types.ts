export type Fonts = {
  /** Loads the weights of Roboto. Until then texts show in the system's font. */
  load(): Promise<void>;
};
