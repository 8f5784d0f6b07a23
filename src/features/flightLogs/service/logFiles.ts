import { baseDirectoryExists, removeQuietly } from '@/features/attachments/service/attachmentFiles';
import { checkFilesystemPermission } from '@/features/device/service/filePermissions';
import { files } from '@/platform/files';
import type { FlightLog, PreSyncCheckFile } from '../types';

/** Only in a side-loaded build for Android is the access ever granted. */
export const mayCollectLogs = async () => (await checkFilesystemPermission()) === 'granted';

/** The drone app's file stays where it is. */
export const copyFlightLog = async ({ originalPath, path }: Pick<FlightLog, 'originalPath' | 'path'>) => {
  await baseDirectoryExists();
  try {
    await files.copy(originalPath, path);
  } catch (failure) {
    await removeQuietly(path); // a part of it must never be sent as the whole
    throw failure;
  }
};

/** A copy that is lost is made again, as long as the drone app has its file. */
export const ensureCopy = async (log: FlightLog): Promise<boolean> => {
  if (await files.exists(log.path)) return true;
  return copyFlightLog(log).then(
    () => true,
    () => false,
  );
};

/** The file as the server is asked about it. */
export const toPreSyncCheckFile = async (
  file: Omit<PreSyncCheckFile, 'checksum' | 'exists'>,
): Promise<PreSyncCheckFile> => ({ checksum: await files.hash(file.path), ...file, exists: false });

export const saveFlightLogDataToLocal = async (text: string, path: string) => {
  await files.makeFolder(path.slice(0, path.lastIndexOf('/')));
  await files.appendText(path, text);
};
