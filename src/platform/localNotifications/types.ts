/** Of the notification of `backgroundTask` and of its channel. */
export const TASK_ID = 'background-task';

export type Importance = 'low' | 'default' | 'high';

export type NotificationChannel = { id: string; name: string; importance?: Importance };

export type PressAction = {
  id: string;
  /** "default" opens the app. */
  launchActivity?: 'default';
};

export type AndroidNotification = {
  channelId: string;
  category?: 'alarm' | 'email';
  importance?: Importance;
  /** Whether a press removes it; yes by default. */
  autoCancel?: boolean;
  /** The user cannot swipe it away. */
  ongoing?: boolean;
  /** The app's mark by default. */
  smallIcon?: string;
  /** Tints that icon. */
  color?: string;
  /** For `backgroundTask` alone. */
  asForegroundService?: boolean;
  /** In milliseconds since the epoch. */
  timestamp?: number;
  showTimestamp?: boolean;
  /** Counts up from `timestamp`. */
  showChronometer?: boolean;
  pressAction?: PressAction;
  fullScreenAction?: PressAction;
  actions?: { title: string; pressAction: PressAction }[];
};

export type IosNotification = {
  threadId?: string;
  categoryId?: string;
  critical?: boolean;
  /** How it shows while the app is in front. */
  foregroundPresentationOptions?: { badge: boolean; sound: boolean; banner: boolean; list: boolean };
};

export type LocalNotification = {
  /** One with the same id is replaced. */
  id: string;
  title?: string;
  subtitle?: string;
  body?: string;
  android?: AndroidNotification;
  ios?: IosNotification;
};

/** The buttons of notifications on iOS, which name their category. */
export type NotificationCategory = {
  id: string;
  actions: { id: string; title: string; foreground?: boolean }[];
};

export type NotificationSettings = {
  isAuthorised: boolean;
  /** Whether reminders may come at their exact time; always true outside Android. */
  isAlarmEnabled: boolean;
};

export type NotificationEvent = {
  kind: 'delivered' | 'press' | 'actionPress' | 'dismissed' | 'other';
  /** The id of the pressed action. */
  actionId?: string;
  notification?: LocalNotification;
};

export type LocalNotifications = {
  settings(): Promise<NotificationSettings>;
  requestPermission(): Promise<NotificationSettings>;
  openAlarmSettings(): Promise<void>;

  /** Completes with the channel's id. Creating a channel again is harmless. */
  createChannel(channel: NotificationChannel): Promise<string>;
  deleteChannel(id: string): Promise<void>;
  /** But for that of `backgroundTask` and those that a running service uses. */
  deleteAllChannels(): Promise<void>;
  setCategories(categories: NotificationCategory[]): Promise<void>;

  show(notification: LocalNotification): Promise<void>;
  /** Shows it each time so many minutes have passed, first after that time. */
  scheduleEvery(minutes: number, notification: LocalNotification): Promise<void>;
  cancelDisplayed(id: string): Promise<void>;
  cancelScheduled(id: string): Promise<void>;
  /** All that is shown or scheduled, also the one that opened the app. That of `backgroundTask` stays. */
  cancelAll(): Promise<void>;
  closeDrawer(): Promise<void>;

  /** Both before the root component is registered. */
  onBackgroundEvent(handler: (event: NotificationEvent) => Promise<void>): void;
  onForegroundEvent(handler: (event: NotificationEvent) => void): () => void;
};
