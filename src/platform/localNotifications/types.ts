/** The id of the notification of `backgroundTask`, and of its channel. */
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
  /** Whether the user is kept from swiping it away. */
  ongoing?: boolean;
  /** The icon's name; by default the app's logo. */
  smallIcon?: string;
  /** The colour of the small icon. */
  color?: string;
  /** Whether it belongs to a service that keeps the app running. Only for `backgroundTask`. */
  asForegroundService?: boolean;
  /** In milliseconds since the epoch. */
  timestamp?: number;
  showTimestamp?: boolean;
  /** Shows a clock that counts up from `timestamp`. */
  showChronometer?: boolean;
  pressAction?: PressAction;
  fullScreenAction?: PressAction;
  actions?: { title: string; pressAction: PressAction }[];
};

export type IosNotification = {
  threadId?: string;
  categoryId?: string;
  critical?: boolean;
  /** How the notification is shown while the app is in front. */
  foregroundPresentationOptions?: { badge: boolean; sound: boolean; banner: boolean; list: boolean };
};

export type LocalNotification = {
  /** A new notification replaces the one with the same id. */
  id: string;
  title?: string;
  subtitle?: string;
  body?: string;
  android?: AndroidNotification;
  ios?: IosNotification;
};

/** The buttons of notifications on iOS. A notification names its category by `categoryId`. */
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
  /** Deletes all channels except that of `backgroundTask` and those in use by a running service. */
  deleteAllChannels(): Promise<void>;
  setCategories(categories: NotificationCategory[]): Promise<void>;

  show(notification: LocalNotification): Promise<void>;
  /** Shows the notification every so many minutes, first after that time. */
  scheduleEvery(minutes: number, notification: LocalNotification): Promise<void>;
  cancelDisplayed(id: string): Promise<void>;
  cancelScheduled(id: string): Promise<void>;
  /**
   * Removes all notifications that are shown or scheduled, also the one that opened the app, but not that of
   * `backgroundTask`.
   */
  cancelAll(): Promise<void>;
  closeDrawer(): Promise<void>;

  /** Both handlers must be set before the root component is registered. */
  onBackgroundEvent(handler: (event: NotificationEvent) => Promise<void>): void;
  onForegroundEvent(handler: (event: NotificationEvent) => void): () => void;
};
