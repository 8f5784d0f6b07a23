import { delay } from 'es-toolkit';
import * as Location from 'expo-location';
import * as TaskManager from 'expo-task-manager';
import { Platform } from 'react-native';
import { inTurn } from '../inTurn';
import { permissions } from '../permissions';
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
const oneByOne = inTurn();

/** Stopping a task that does not run throws. */
const stopTask = async () => {
  if (await Location.hasStartedLocationUpdatesAsync(TASK)) await Location.stopLocationUpdatesAsync(TASK);
};

const startTask = async (accuracy: Location.Accuracy, { distanceFilter, interval, notice }: TrackOptions) => {
  const needed =
    Platform.OS === 'ios' ? 'ios.permission.LOCATION_ALWAYS' : 'android.permission.ACCESS_BACKGROUND_LOCATION';
  if ((await permissions.check(needed)) !== 'granted') {
    await stopTask();
    return false;
  }
  const isLeft = await Location.hasStartedLocationUpdatesAsync(TASK);
  // With the location switched off Android takes the task but never asks for its positions, also not later.
  if (!(await Location.hasServicesEnabledAsync())) return isLeft;
  // Also for one that has outlived the app: over a restart Android's library loses its interval, and the hold of its service.
  const started = Location.startLocationUpdatesAsync(TASK, {
    accuracy,
    timeInterval: interval,
    distanceInterval: distanceFilter,
    pausesUpdatesAutomatically: false, // a pilot stands still, and iOS would not begin again
    showsBackgroundLocationIndicator: true,
    foregroundService: { notificationTitle: notice.title, notificationBody: notice.body },
  });
  // Android refuses a start while the app is not in front: then it goes on as it is.
  await (isLeft ? started.catch(() => {}) : started);
  return true;
};

export const endLeftTrack = () => {
  decide();
  return oneByOne(async () => {
    if (!receiver) await stopTask();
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
