export type Browser = {
  /**
   * Opens a web page, e-mail or telephone address outside the app. Fails when the system refuses. With `returnUrl` a
   * phone waits until the page has led back to the app or was closed.
   */
  open(url: string, returnUrl?: string): Promise<void>;
};
