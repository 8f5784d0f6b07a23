import { messageOf } from '@/core/errors';
import { logException } from '@/core/logging';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { deviceInfo } from '@/platform/deviceInfo';
import { files } from '@/platform/files';
import type { StateBackupResult } from '../types';

export const SAVE_STATE_BACKUP_UNSUPPORTED_REASON = 'Saving a debug report on the device is only available on Android.';

const KEPT_DAYS = 14;
const DAY = 86_400_000;
const DATED_NAME = /^(\d{4}-\d\d-\d\dT[^.]+)\.json(\.gz)?$/;

const getFolder = () => `${files.externalAppFolder}/Backups`;

/** Writes one file that the user can find. Never throws. */
export const saveStateBackup = async (value: unknown): Promise<StateBackupResult> => {
  if (deviceInfo.os !== 'android') return { saved: false, reason: SAVE_STATE_BACKUP_UNSUPPORTED_REASON };
  try {
    const folder = getFolder();
    await files.makeFolder(folder);
    const path = `${folder}/${nowToTheSecond()}.json`;
    await files.writeText(path, JSON.stringify(value));
    return { saved: true, path };
  } catch (failure) {
    logException(failure, 'Saving local debug log');
    return { saved: false, reason: messageOf(failure) };
  }
};

const isExpired = (name: string) => {
  const time = DATED_NAME.exec(name)?.[1];
  return time !== undefined && Math.floor((Date.now() - Date.parse(time)) / DAY) > KEPT_DAYS;
};

/** Removes old backups and debug reports. A file that cannot be removed is tried again the next time. */
export const cleanupBackupData = async () => {
  if (deviceInfo.os !== 'android') return;
  const folder = getFolder();
  for (const name of (await files.list(folder)).filter(isExpired))
    await files.remove(`${folder}/${name}`).catch(() => {});
};
