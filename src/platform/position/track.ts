import { delay } from 'es-toolkit';
import * as Location from 'expo-location';
import * as TaskManager from 'expo-task-manager';
import { Platform } from 'react-native';
import { untilActive } from '../appState/untilActive';
import { createQueue } from '../createQueue';
import { permissions } from '../permissions';
import { source } from './source';
import { thinnedByTimestamp } from './thinned';
import type { DevicePosition, TrackOptions } from './types';

const TASK = 'flight-track';
/** iOS gives a task half a minute. */
const LONGEST_WAIT = 20000;

type Receiver = { take(found: DevicePosition): void; fail(cause: unknown): void };
let receiver: Receiver | undefined;

/** The system may start the app for a position, which then waits until the app knows whether it still wants one. */
let decide = () => {};
const decided = new Promise<void>((resolve) => {
  decide = resolve;
});

export const defineTrackTask = () =>
  TaskManager.defineTask<{ locations?: DevicePosition[] } | null>(TASK, async ({ data, error }) => {
    await Promise.race([decided, delay(LONGEST_WAIT)]);
    if (error) receiver?.fail(new Error(error.message));
    for (const found of data?.locations ?? []) receiver?.take(found);
  });

/** There is one task: the end of one track must not overtake the start of the next. */
const oneByOne = createQueue();

/**
 * Over a restart Android's library loses the interval of a running task, and its hold of the service that shows the notice:
 * the task would ask for a position every second, and the notice outlast the flight. A new start brings both back.
 */
let isHeld = Platform.OS !== 'android';

const start = async (options: Location.LocationTaskOptions) => {
  await source.startLocationUpdatesAsync(TASK, options);
  isHeld = true;
};

/** Android refuses a start while the app is not in front. Until then a task that has outlived the app goes on as it is. */
const findTask = async () => {
  const isRunning = await source.hasStartedLocationUpdatesAsync(TASK);
  if (isRunning && !isHeld) await untilActive();
  return isRunning;
};

const stopTask = async () => {
  if (!isHeld) await start({ foregroundService: { notificationTitle: '', notificationBody: '' } }).catch(() => {});
  await source.stopLocationUpdatesAsync(TASK);
};

const startTask = async (accuracy: Location.Accuracy, { distanceFilter, interval, notice }: TrackOptions) => {
  const isRunning = await findTask();
  const needed =
    Platform.OS === 'ios' ? 'ios.permission.LOCATION_ALWAYS' : 'android.permission.ACCESS_BACKGROUND_LOCATION';
  // With the location switched off Android takes the task but never asks for its positions, also not later.
  if ((await permissions.check(needed)) !== 'granted' || !(await Location.hasServicesEnabledAsync())) {
    if (isRunning) await stopTask();
    return false;
  }
  await start({
    accuracy,
    timeInterval: interval,
    distanceInterval: distanceFilter,
    pausesUpdatesAutomatically: false, // a pilot stands still, and iOS would not begin again
    showsBackgroundLocationIndicator: true,
    foregroundService: { notificationTitle: notice.title, notificationBody: notice.body },
  }).catch((refusal) => {
    if (!isRunning) throw refusal;
  });
  return true;
};

export const endLeftTrack = () => {
  decide();
  return oneByOne(async () => {
    const isRunning = await findTask();
    if (isRunning && !receiver) await stopTask();
  });
};

/** `isRunning` is false where the permission is missing, the location is switched off or the system refuses. */
export const startTrack = (accuracy: Location.Accuracy, options: TrackOptions, { take, fail }: Receiver) => {
  const own = { take: thinnedByTimestamp(options, take), fail };
  receiver = own;
  decide();
  return {
    isRunning: oneByOne(() => startTask(accuracy, options)).catch(() => false),
    stop: () => {
      if (receiver === own) receiver = undefined;
      endLeftTrack().catch(() => {}); // the next start of the app tries again
    },
  };
};
