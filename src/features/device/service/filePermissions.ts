import { isSideLoadedVersion } from '@/core/config';
import { deviceInfo } from '@/platform/deviceInfo';
import { permissions } from '@/platform/permissions';
import type { PermissionResult } from '@/platform/permissions/types';
import { showDisclosure } from './disclosures';

const READ_FILES = 'android.permission.READ_EXTERNAL_STORAGE';

/** From API level 30, the user grants access to all files on a separate settings page. */
const hasOwnPage = () => deviceInfo.apiLevel >= 30;

export const hasExternalStorageManagement = async (): Promise<boolean> =>
  deviceInfo.os === 'android' && permissions.hasAllFilesAccess();
export const requestExternalStorageManagement = async (): Promise<boolean> =>
  deviceInfo.os === 'android' && permissions.openAllFilesAccessSettings();

export const checkFilesystemPermission = async (): Promise<PermissionResult | 'not_supported'> => {
  if (deviceInfo.os !== 'android' || !isSideLoadedVersion) return 'not_supported';
  if (!hasOwnPage()) return permissions.check(READ_FILES);
  return (await hasExternalStorageManagement().catch(() => false)) ? 'granted' : 'denied';
};

export const requestFilesystemPermission = async (): Promise<boolean> => {
  if (deviceInfo.os !== 'android') return false;
  const status = await checkFilesystemPermission();
  if (status !== 'granted' && !(await showDisclosure('files'))) return false;
  if (hasOwnPage()) return requestExternalStorageManagement();
  if (status === 'granted') return true;
  if (status !== 'blocked') return (await permissions.request(READ_FILES)) === 'granted';
  await permissions.openSettings();
  return (await permissions.check(READ_FILES)) === 'granted';
};

/** Explains the access to photos where that is needed. Returns whether the photo picker may open. */
export const explainBeforePhotoPicker = async (): Promise<boolean> => {
  if (deviceInfo.os !== 'android' || deviceInfo.apiLevel >= 33) return true;
  const held = await permissions.check('android.permission.WRITE_EXTERNAL_STORAGE').catch(() => 'denied');
  return held === 'granted' || showDisclosure('photos');
};
