import { withTimeout } from 'es-toolkit';
import * as Location from 'expo-location';
import { DeviceLocationModule } from '../../../modules/device-location';
import type { DevicePosition } from './types';

/**
 * Milliseconds that a search for satellites may take. It continues after the caller has given up, so that the next
 * request is answered sooner.
 */
const LONGEST_SEARCH = 60000;

type Source = Pick<
  typeof Location,
  | 'getLastKnownPositionAsync'
  | 'getCurrentPositionAsync'
  | 'watchPositionAsync'
  | 'startLocationUpdatesAsync'
  | 'stopLocationUpdatesAsync'
  | 'hasStartedLocationUpdatesAsync'
>;

const withoutGoogle = (device: NonNullable<typeof DeviceLocationModule>): Source => {
  const watchers = new Map<number, (found: DevicePosition) => void>();
  let lastId = 0;
  device.addListener('position', ({ id, found }) => watchers.get(id)?.(found));

  const watchPositionAsync: Source['watchPositionAsync'] = async (options, take, fail) => {
    const { timeInterval = 0, distanceInterval = 0 } = options;
    const id = ++lastId;
    watchers.set(id, take);
    await device.watch(id, timeInterval, distanceInterval);
    // Report the failure but keep the watch: it begins when the user switches the location on.
    if (!(await Location.hasServicesEnabledAsync())) fail?.('Location services are disabled');
    return {
      remove: () => {
        watchers.delete(id);
        device.endWatch(id);
      },
    };
  };

  return {
    getLastKnownPositionAsync: async ({ maxAge = Number.POSITIVE_INFINITY, requiredAccuracy } = {}) => {
      const found = await device.getLastKnown(maxAge);
      const isExact = !requiredAccuracy || (found?.coords.accuracy ?? Number.POSITIVE_INFINITY) <= requiredAccuracy;
      return isExact ? found : null;
    },
    getCurrentPositionAsync: () => {
      let watching: ReturnType<Source['watchPositionAsync']> | undefined;
      const search = () =>
        new Promise<DevicePosition>((resolve, reject) => {
          watching = watchPositionAsync({}, resolve, reject);
          watching.catch(reject);
        });
      return withTimeout(search, LONGEST_SEARCH).finally(async () => (await watching)?.remove());
    },
    watchPositionAsync,

    startLocationUpdatesAsync: (name, { timeInterval = 0, distanceInterval = 0, foregroundService } = {}) =>
      device.startTask(name, {
        interval: timeInterval,
        distance: distanceInterval,
        title: foregroundService?.notificationTitle ?? '',
        body: foregroundService?.notificationBody ?? '',
      }),
    stopLocationUpdatesAsync: device.stopTask,
    hasStartedLocationUpdatesAsync: device.hasTask,
  };
};

/**
 * The library's functions that need Google's services. On devices without these, such as the controllers of some
 * drones, the app's own module replaces them.
 */
export const source: Source =
  DeviceLocationModule && !DeviceLocationModule.hasGoogleServices ? withoutGoogle(DeviceLocationModule) : Location;
