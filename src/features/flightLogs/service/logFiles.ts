import { baseDirectoryExists, removeQuietly } from '@/features/attachments/service/attachmentFiles';
import { checkFilesystemPermission } from '@/features/device/service/filePermissions';
import { files } from '@/platform/files';
import type { FlightLog, PreSyncCheckFile } from '../types';

/** Whether the app may read the drone apps' files. Only a side-loaded Android build can get this permission. */
export const mayCollectLogs = async () => (await checkFilesystemPermission()) === 'granted';

/** Copies a log to the app's own folder. The drone app's file stays where it is. */
export const copyFlightLog = async ({ originalPath, path }: Pick<FlightLog, 'originalPath' | 'path'>) => {
  await baseDirectoryExists();
  try {
    await files.copy(originalPath, path);
  } catch (failure) {
    await removeQuietly(path); // an incomplete copy must never be uploaded
    throw failure;
  }
};

/**
 * Makes a new copy if the app's copy is missing. Returns false if that fails because the drone app's file is gone too.
 */
export const ensureCopy = async (log: FlightLog): Promise<boolean> => {
  if (await files.exists(log.path)) return true;
  return copyFlightLog(log).then(
    () => true,
    () => false,
  );
};

/** Adds the checksum that the server needs to check whether it has the file. */
export const toPreSyncCheckFile = async (
  file: Omit<PreSyncCheckFile, 'checksum' | 'exists'>,
): Promise<PreSyncCheckFile> => ({ checksum: await files.hash(file.path), ...file, exists: false });

export const saveFlightLogDataToLocal = async (text: string, path: string) => {
  await files.makeFolder(path.slice(0, path.lastIndexOf('/')));
  await files.appendText(path, text);
};
