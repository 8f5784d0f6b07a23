/** Keeps the app from running twice at a time: both would overwrite each other's state files. */
export type SoleInstance = {
  /** Calls `start` as soon as no other instance of the app runs, and keeps all others waiting from then on. */
  run(start: () => void): void;
};
