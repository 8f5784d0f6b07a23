import { logException } from '@/core/logging';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { deviceInfo } from '@/platform/deviceInfo';
import { files } from '@/platform/files';
import type { StateBackupResult } from '../types';

export const SAVE_STATE_BACKUP_UNSUPPORTED_REASON = 'Saving a debug report on the device is only available on Android.';

/** Writes one file that the user can find. Never throws. */
export const saveStateBackup = async (value: unknown): Promise<StateBackupResult> => {
  if (deviceInfo.os !== 'android') return { saved: false, reason: SAVE_STATE_BACKUP_UNSUPPORTED_REASON };
  try {
    const folder = `${files.externalAppFolder}/Backups`;
    await files.makeFolder(folder);
    const path = `${folder}/${nowToTheSecond()}.json`;
    await files.writeText(path, JSON.stringify(value));
    return { saved: true, path };
  } catch (failure) {
    logException(failure, 'Saving local debug log');
    return { saved: false, reason: failure instanceof Error ? failure.message : String(failure) };
  }
};
