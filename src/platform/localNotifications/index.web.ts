import { appState } from '../appState';
import { remembered } from '../browserMemory';
import { permissions } from '../permissions';
import { offerToTests } from '../testDevice';
import {
  type LocalNotification,
  type LocalNotifications,
  type NotificationChannel,
  type NotificationEvent,
  TASK_ID,
} from './types';

type Scheduled = { notification: LocalNotification; since: number; interval: number };

const PERMISSION = 'android.permission.POST_NOTIFICATIONS';

/**
 * The notifications that a phone would show. The browser shows none, but keeps them, also when the page is loaded
 * again.
 */
const shown = remembered<LocalNotification[]>('notifications', []);
const scheduled = remembered<Scheduled[]>('scheduledNotifications', []);
const channels = remembered<NotificationChannel[]>('notificationChannels', []);

const timers = new Map<string, ReturnType<typeof setTimeout>>();
const foregroundHandlers = new Set<(event: NotificationEvent) => void>();
let backgroundHandler: ((event: NotificationEvent) => Promise<void>) | undefined;

const without = (id: string) => shown.get().filter((one) => one.id !== id);

const tell = (event: NotificationEvent) => {
  if (appState.current() === 'background') {
    backgroundHandler?.(event);
    return;
  }
  for (const handler of foregroundHandlers) handler(event);
};

const show = (notification: LocalNotification) => {
  shown.set([...without(notification.id), notification]);
  tell({ kind: 'delivered', notification });
};

const arm = ({ notification, since, interval }: Scheduled) => {
  clearTimeout(timers.get(notification.id));
  const wait = interval - ((Date.now() - since) % interval);
  const due = () => {
    show(notification);
    timers.set(notification.id, setTimeout(due, interval));
  };
  timers.set(notification.id, setTimeout(due, wait));
};

const cancelScheduled = async (id: string) => {
  clearTimeout(timers.get(id));
  scheduled.set(scheduled.get().filter(({ notification }) => notification.id !== id));
};

const settings = async () => ({
  isAuthorised: (await permissions.check(PERMISSION)) === 'granted',
  isAlarmEnabled: true,
});

for (const one of scheduled.get()) arm(one);

export const localNotifications = {
  settings,
  requestPermission: async () => {
    await permissions.request(PERMISSION);
    return settings();
  },
  openAlarmSettings: async () => {},

  createChannel: async (channel) => {
    channels.set([...channels.get().filter(({ id }) => id !== channel.id), channel]);
    return channel.id;
  },
  deleteChannel: async (id) => channels.set(channels.get().filter((channel) => channel.id !== id)),
  deleteAllChannels: async () => channels.set(channels.get().filter(({ id }) => id === TASK_ID)),
  setCategories: async () => {},

  show: async (notification) => show(notification),
  scheduleEvery: async (minutes, notification) => {
    const one = { notification, since: Date.now(), interval: minutes * 60000 };
    await cancelScheduled(notification.id);
    scheduled.set([...scheduled.get(), one]);
    arm(one);
  },
  cancelDisplayed: async (id) => shown.set(without(id)),
  cancelScheduled,
  cancelAll: async () => {
    shown.set(shown.get().filter(({ id }) => id === TASK_ID));
    for (const { notification } of scheduled.get()) await cancelScheduled(notification.id);
  },
  closeDrawer: async () => {},

  onBackgroundEvent: (handler) => {
    backgroundHandler = handler;
  },
  onForegroundEvent: (handler) => {
    foregroundHandlers.add(handler);
    return () => {
      foregroundHandlers.delete(handler);
    };
  },
} satisfies LocalNotifications;

const answer = (id: string, event: Omit<NotificationEvent, 'notification'>) => {
  const notification = shown.get().find((one) => one.id === id);
  if (!notification) throw new Error(`No notification ${id} is shown`);
  if (event.kind === 'dismissed' || notification.android?.autoCancel !== false) shown.set(without(id));
  tell({ ...event, notification });
};

offerToTests('notifications', {
  channels: channels.get,
  shown: shown.get,
  scheduled: () => scheduled.get().map(({ notification }) => notification),
  press: (id, actionId) => answer(id, { kind: actionId ? 'actionPress' : 'press', actionId }),
  dismiss: (id) => answer(id, { kind: 'dismissed' }),
});
