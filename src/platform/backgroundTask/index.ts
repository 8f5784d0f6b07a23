import notifee from 'react-native-notify-kit';
import { tickingIn } from './ticking';
import type { BackgroundTask } from './types';

let release = () => {};

export const backgroundTask = tickingIn({
  // Registered only here, because the system never starts this service by itself.
  begin: () => {
    const ended = new Promise<void>((resolve) => {
      release = resolve;
    });
    notifee.registerForegroundService(() => ended); // timers run in the background until it resolves
  },
  end: async () => {
    release();
    await notifee.stopForegroundService();
  },
}) satisfies BackgroundTask;
