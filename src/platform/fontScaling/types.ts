export type FontScaling = {
  /** Texts and inputs keep their size whatever the system's font size is. Before anything that draws one is loaded. */
  disable(): void;
};
