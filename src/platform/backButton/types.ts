export type BackButton = {
  /** The newest handler is asked first; one that answers true ends the press. Returns what removes the handler. */
  watch(handler: () => boolean): () => void;
};
