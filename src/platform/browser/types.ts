export type Browser = {
  /** Web pages, e-mail and telephone addresses, outside the app. Fails when the system refuses. */
  open(url: string): Promise<void>;
};
