import type { Ref } from 'react';

export type WebViewHandle = {
  /** Dropped unless the page that is shown when the text arrives has this origin. */
  post(text: string, origin: string): void;
  goBack(): void;
};

/** A web page that fills its parent and exchanges texts with the app. It follows links to anywhere. */
export type WebViewProps = {
  ref: Ref<WebViewHandle>;
  /** The first page. */
  url: string;
  /** What a screen reader calls it. */
  label: string;
  /** The address is empty where it is not known. */
  onNavigate(page: { url: string; canGoBack: boolean }): void;
  /** The sender's address, or only its origin, as the system tells it. It may be a frame inside the page. */
  onMessage(text: string, sender: string): void;
};
