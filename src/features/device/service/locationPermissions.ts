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
  // Before API level 29 the one comes with the other.
  const isOneForAll = deviceInfo.os === 'android' && deviceInfo.apiLevel < 29;
  const backgroundEnabled = isOneForAll ? enabled : await isGranted('android.permission.ACCESS_BACKGROUND_LOCATION');
  return { enabled, backgroundEnabled };
};

/** What was granted is read anew each time: one permission may bring the other, or only a part of what was asked for. */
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

/** All who ask meanwhile share one request; only a tap does not content itself with what the app asked by itself. */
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
