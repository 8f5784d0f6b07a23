import { app } from '@/core/app';
import { localNotifications } from '@/platform/localNotifications';
import type { NotificationEvent } from '@/platform/localNotifications/types';
import { pushMessages } from '@/platform/pushMessages';
import { fetchAllUserNotifications } from '../actions';
import { OV_GENERAL_CHANNEL_ID } from '../rules/channels';
import { CONTINUE } from '../rules/presentation';
import { onMessageReceived } from './onMessageReceived';

/** "Continue" in the reminder of a running flight only closes the notification drawer. */
const closeDrawerOnContinue = async ({ kind, actionId }: NotificationEvent) => {
  if (kind === 'actionPress' && actionId === CONTINUE.id) await localNotifications.closeDrawer();
};

const onForegroundEvent = (event: NotificationEvent) => {
  closeDrawerOnContinue(event).catch(() => {});
  const { android, ios } = event.notification ?? {};
  if (android?.channelId !== OV_GENERAL_CHANNEL_ID && ios?.threadId !== OV_GENERAL_CHANNEL_ID) return;
  try {
    app.dispatch(fetchAllUserNotifications());
  } catch {} // the list is fetched again when it is opened
};

/** Call this once, before the root component is registered: the system may start the app only to handle a message. */
export const listenToNotifications = () => {
  pushMessages.onMessage(onMessageReceived);
  localNotifications.onBackgroundEvent(closeDrawerOnContinue);
  localNotifications.onForegroundEvent(onForegroundEvent);
};
