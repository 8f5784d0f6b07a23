import { permissions } from '@/platform/permissions';
import type { PermissionId } from '@/platform/permissions/types';
import type { PermissionListItem } from '../types';
import { checkFilesystemPermission, requestFilesystemPermission } from './filePermissions';

const LISTED: PermissionId[] = [
  'ios.permission.LOCATION_WHEN_IN_USE',
  'ios.permission.CAMERA',
  'android.permission.ACCESS_FINE_LOCATION',
  'android.permission.ACCESS_BACKGROUND_LOCATION',
  'android.permission.POST_NOTIFICATIONS',
];

const nameOf = (id: PermissionId) => id.replace(/^(android|ios)\.permission\./, '').replaceAll('_', ' ');

export const getPermissionList = async (): Promise<PermissionListItem[]> => {
  const results = await permissions.checkMultiple(LISTED);
  return (Object.keys(results) as PermissionId[]).map((key) => ({
    key,
    value: results[key] ?? 'unavailable',
    name: nameOf(key),
    request: async () => (await permissions.request(key)) === 'granted',
  }));
};

/** Permissions for side-loaded builds only, which collect flight logs from the files of other apps. */
export const getSpecialPermissionList = async (): Promise<PermissionListItem[]> => {
  const key = 'android.permission.READ_EXTERNAL_STORAGE';
  const value = (await checkFilesystemPermission()) === 'granted' ? 'granted' : 'denied';
  return [{ key, value, name: nameOf(key), request: requestFilesystemPermission }];
};
