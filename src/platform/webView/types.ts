import type { Ref } from 'react';

export type WebViewHandle = {
  /** Sends a text to the page. It is dropped if the page that is shown when it arrives has another origin. */
  post(text: string, origin: string): void;
  goBack(): void;
};

/** A web page that fills its parent and exchanges texts with the app. It follows links to anywhere. */
export type WebViewProps = {
  ref: Ref<WebViewHandle>;
  /** The first page. */
  url: string;
  /** The name for screen readers. */
  label: string;
  /** Called when the page changes. `url` is empty if it is not known. */
  onNavigate(page: { url: string; canGoBack: boolean }): void;
  /**
   * Called for a text from the page. `sender` is the sender's address or only its origin, and may be a frame inside
   * the page.
   */
  onMessage(text: string, sender: string): void;
};
