import { createQueue } from '../createQueue';
import { localNotifications } from '../localNotifications';
import { TASK_ID } from '../localNotifications/types';
import type { BackgroundTask, BackgroundTaskSettings } from './types';

/** Keeps timers running while the app is in the background. */
type Service = { begin(): void; end(): Promise<void> };

const notify = async ({ name, title, text, color }: BackgroundTaskSettings) => {
  await localNotifications.createChannel({ id: TASK_ID, name, importance: 'low' });
  await localNotifications.show({
    id: TASK_ID,
    title,
    body: text,
    android: {
      channelId: TASK_ID,
      color,
      asForegroundService: true,
      ongoing: true,
      autoCancel: false,
      pressAction: { id: 'default', launchActivity: 'default' },
    },
  });
};

export const tickingIn = (service: Service): BackgroundTask => {
  const next = createQueue();
  let timer: ReturnType<typeof setInterval> | undefined;
  return {
    start: (settings, tick) =>
      next(async () => {
        if (timer === undefined) {
          service.begin();
          timer = setInterval(tick, settings.interval);
          tick();
        }
        await notify(settings);
      }),
    stop: () =>
      next(async () => {
        if (timer === undefined) return;
        clearInterval(timer);
        timer = undefined;
        await service.end();
      }),
  };
};
