import { app } from '@/core/app';
import { sessionPart } from '@/core/session';
import { deviceInfo } from '@/platform/deviceInfo';
import { permissions } from '@/platform/permissions';
import type { PermissionId } from '@/platform/permissions/types';
import { enableLocationServices } from '../actions';
import type { LocationPermissions } from '../types';
import { type RequestOptions, showDisclosure } from './disclosures';

const isGranted = async (id: PermissionId) => (await permissions.check(id)) === 'granted';
export const checkLocationPermissions = async (): Promise<LocationPermissions> => {
  if (deviceInfo.os === 'ios') {
    const enabled = await isGranted('ios.permission.LOCATION_WHEN_IN_USE');
    return { enabled, backgroundEnabled: await isGranted('ios.permission.LOCATION_ALWAYS') };
  }
  const enabled = await isGranted('android.permission.ACCESS_FINE_LOCATION');
  // Before API level 29, the location permission also covers the background.
  const isOneForAll = deviceInfo.os === 'android' && deviceInfo.apiLevel < 29;
  const backgroundEnabled = isOneForAll ? enabled : await isGranted('android.permission.ACCESS_BACKGROUND_LOCATION');
  return { enabled, backgroundEnabled };
};

/** Reads the permissions again after each request, as one may include the other or the user may grant only a part. */
const request = async (options: RequestOptions): Promise<LocationPermissions> => {
  const isIos = deviceInfo.os === 'ios';
  try {
    let granted = await checkLocationPermissions();
    if (!granted.enabled && (await showDisclosure('location', options))) {
      await permissions.request(isIos ? 'ios.permission.LOCATION_ALWAYS' : 'android.permission.ACCESS_FINE_LOCATION');
      granted = await checkLocationPermissions();
    }
    if (granted.enabled && !granted.backgroundEnabled && (await showDisclosure('backgroundLocation', options))) {
      await permissions.request(
        isIos ? 'ios.permission.LOCATION_ALWAYS' : 'android.permission.ACCESS_BACKGROUND_LOCATION',
      );
      granted = await checkLocationPermissions();
    }
    app.dispatch(enableLocationServices(granted));
    return granted;
  } catch {
    return { enabled: false, backgroundEnabled: false };
  }
};

const running = sessionPart((): { request?: Promise<LocationPermissions>; isAutomatic?: boolean } => ({}));

/** Simultaneous requests share one answer, but after a refusal of the app's own request a tap asks the user again. */
export const requestLocationPermissions = async ({
  automatic = false,
}: RequestOptions = {}): Promise<LocationPermissions> => {
  const own = running();
  if (own.request && own.isAutomatic && !automatic) {
    await own.request;
    return requestLocationPermissions({ automatic });
  }
  if (own.request) return own.request;
  own.isAutomatic = automatic;
  own.request = request({ automatic }).finally(() => {
    own.request = undefined;
  });
  return own.request;
};
