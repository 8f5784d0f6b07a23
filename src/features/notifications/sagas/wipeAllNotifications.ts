import { localNotifications } from '@/platform/localNotifications';

/** Removes everything that the app shows or has scheduled, and its channels. Never fails. */
export const wipeAllNotifications = async () => {
  await localNotifications.deleteAllChannels().catch(() => {});
  await localNotifications.cancelAll().catch(() => {});
};
