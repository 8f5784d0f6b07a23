import { localNotifications } from '@/platform/localNotifications';

/** Removes everything that the app shows or has scheduled, and its channels unless they are to stay. */
export const wipeAllNotifications = async (keepChannels = false) => {
  if (!keepChannels) await localNotifications.deleteAllChannels();
  await localNotifications.cancelAll();
};
