import { localNotifications } from '../localNotifications';
import { TASK_ID } from '../localNotifications/types';
import { offerToTests } from '../testDevice';
import { tickingIn } from './ticking';
import type { BackgroundTask } from './types';

let running: (() => void) | undefined;

const end = () => {
  running = undefined;
  return localNotifications.cancelDisplayed(TASK_ID);
};

const task = tickingIn({ begin: () => {}, end });

// Remove the notification that a reload has left: on a phone it disappears together with the app.
end();

export const backgroundTask = {
  start: (settings, tick) => {
    running = tick;
    return task.start(settings, tick);
  },
  stop: task.stop,
} satisfies BackgroundTask;

offerToTests('backgroundTask', { isRunning: () => Boolean(running), tick: () => running?.() });
