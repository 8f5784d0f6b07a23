export type BackButton = {
  /**
   * The newest handler is called first; one that returns true keeps the press from the others. Returns a function that
   * removes the handler.
   */
  watch(handler: () => boolean): () => void;
};
