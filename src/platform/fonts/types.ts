export type Fonts = {
  /** Makes the faces of Roboto known; texts show in the system's font until then. */
  load(): Promise<void>;
};
