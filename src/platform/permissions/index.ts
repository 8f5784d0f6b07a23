import { Camera } from 'expo-camera';
import * as Location from 'expo-location';
import { Linking, type Permission, PermissionsAndroid, Platform } from 'react-native';
import { StoragePermissionModule } from '../../../modules/all-files-access';
import { onlyOf } from './platforms';
import type { PermissionId, PermissionResult, Permissions } from './types';

type IosAnswer = { granted: boolean; canAskAgain: boolean; status: string };

const IOS: Partial<Record<PermissionId, { check(): Promise<IosAnswer>; request(): Promise<IosAnswer> }>> = {
  'ios.permission.LOCATION_WHEN_IN_USE': {
    check: Location.getForegroundPermissionsAsync,
    request: Location.requestForegroundPermissionsAsync,
  },
  'ios.permission.LOCATION_ALWAYS': {
    check: Location.getBackgroundPermissionsAsync,
    request: async () => {
      // The system gives the position in the background only to an app that may have it in the foreground.
      const foreground = await Location.requestForegroundPermissionsAsync();
      return foreground.granted ? Location.requestBackgroundPermissionsAsync() : foreground;
    },
  },
  'ios.permission.CAMERA': { check: Camera.getCameraPermissionsAsync, request: Camera.requestCameraPermissionsAsync },
};

const fromIos = ({ granted, canAskAgain }: IosAnswer): PermissionResult =>
  granted ? 'granted' : canAskAgain ? 'denied' : 'blocked';

const FINE = 'android.permission.ACCESS_FINE_LOCATION';
const BACKGROUND = 'android.permission.ACCESS_BACKGROUND_LOCATION';
const apiLevel = Number(Platform.Version);

/** Older systems do not ask for every permission: some come with another one, or with the installation. */
const includedIn = (id: PermissionId): PermissionId | 'installation' | undefined => {
  if (id === BACKGROUND && apiLevel < 29) return FINE;
  if (id === 'android.permission.POST_NOTIFICATIONS' && apiLevel < 33) return 'installation';
  return undefined;
};

/** Permissions for which Android no longer asks the user. It tells that only in answer to a request. */
const blocked = new Set<PermissionId>();

const checkAndroid = async (id: PermissionId): Promise<PermissionResult> => {
  const other = includedIn(id);
  if (other === 'installation') return 'granted';
  if (await PermissionsAndroid.check((other ?? id) as Permission)) {
    blocked.delete(id);
    return 'granted';
  }
  return blocked.has(id) ? 'blocked' : 'denied';
};

const requestAndroid = async (id: PermissionId): Promise<PermissionResult> => {
  const other = includedIn(id);
  if (other === 'installation') return 'granted';
  const asked = (other ?? id) as Permission;
  // Android ignores a request for the exact position without one for the rough position.
  const asks: Permission[] = asked === FINE ? [FINE, 'android.permission.ACCESS_COARSE_LOCATION'] : [asked];
  const answer = (await PermissionsAndroid.requestMultiple(asks))[asked];
  if (answer === 'granted') return 'granted';
  if (answer !== 'never_ask_again') return 'denied';
  blocked.add(id);
  return 'blocked';
};

const check = async (id: PermissionId): Promise<PermissionResult> => {
  if (!onlyOf(Platform.OS, [id]).length) return 'unavailable';
  const ios = IOS[id];
  return ios ? fromIos(await ios.check()) : checkAndroid(id);
};

export const permissions = {
  check,
  checkMultiple: async (ids) =>
    Object.fromEntries(await Promise.all(onlyOf(Platform.OS, ids).map(async (id) => [id, await check(id)] as const))),
  request: async (id) => {
    if (!onlyOf(Platform.OS, [id]).length) return 'unavailable';
    const ios = IOS[id];
    return ios ? fromIos(await ios.request()) : requestAndroid(id);
  },
  openSettings: () => Linking.openSettings(),
  hasAllFilesAccess: () => StoragePermissionModule.isExternalStorageManager(),
  openAllFilesAccessSettings: () => StoragePermissionModule.openManageStorageSettings(),
} satisfies Permissions;
