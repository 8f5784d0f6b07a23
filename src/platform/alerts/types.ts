export type AlertButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

export type AlertOptions = {
  /** Whether a tap outside or the back button closes it; no by default. Phones with iOS never do. */
  cancelable?: boolean;
  onDismiss?: () => void;
};

export type Alerts = {
  /**
   * Shows one to three buttons in the given order, or "OK" if none are given. Completes with the text of the pressed button,
   * or with null when the alert was dismissed. Alerts wait for each other; the same one is shown once for all who ask.
   */
  show(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): Promise<string | null>;
};
