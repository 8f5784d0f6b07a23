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
/** Milliseconds that a position waits at most: iOS ends a task after half a minute. */
const LONGEST_WAIT = 20000;

type Receiver = { take(found: DevicePosition): void; fail(cause: unknown): void };
let receiver: Receiver | undefined;

/**
 * The system may start the app only to deliver a position. It waits until the app has decided whether it still records
 * a track.
 */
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

/** Runs starts and stops one after the other. All tracks share one task, so a late stop would end the next track. */
const oneByOne = createQueue();

/**
 * Whether the library still controls the task. When the app is started again, Android's library has lost the task's
 * interval and the service that shows the notice: positions would come every second, and the notice would stay after
 * the flight. A new start of the task repairs both.
 */
let isHeld = Platform.OS !== 'android';

const start = async (options: Location.LocationTaskOptions) => {
  await source.startLocationUpdatesAsync(TASK, options);
  isHeld = true;
};

/**
 * Whether a task is running. One from before the app's restart must be started again, which Android allows only while
 * the app is in front: this waits for that.
 */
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
  // If the location is switched off, Android accepts the task but never delivers a position, not even after it is
  // switched on.
  if ((await permissions.check(needed)) !== 'granted' || !(await Location.hasServicesEnabledAsync())) {
    if (isRunning) await stopTask();
    return false;
  }
  await start({
    accuracy,
    timeInterval: interval,
    distanceInterval: distanceFilter,
    pausesUpdatesAutomatically: false, // a pilot stands still, and iOS would not resume by itself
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

/**
 * Starts a track. `isRunning` is false if the permission is missing, the location is switched off or the system
 * refuses.
 */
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
