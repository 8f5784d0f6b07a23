export type FontScaling = {
  /** Makes texts and inputs ignore the system's font size. Call it before any module that draws one is loaded. */
  disable(): void;
};
