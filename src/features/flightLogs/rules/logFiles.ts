import { getBaseDirectory } from '@/features/attachments/rules/baseDirectory';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import type { FileStat } from '@/platform/files/types';
import type { FlightLog, PreSyncCheckReply } from '../types';

export const isFlightLogFile = ({ filename, type }: FileStat): boolean =>
  type === 'file' && filename.includes('DJIFlightRecord') && filename.endsWith('.txt');

export const fileNameWithExtension = (path: string): string => path.slice(path.lastIndexOf('/') + 1);

const isDummyFlightLog = (path: string) => path.includes('dummy');

const dummyCsvFileName = (path: string) =>
  fileNameWithExtension(path).replace('DJIFlightRecord', 'AerowyndFlightRecord').replace('txt', 'csv');

type Finding = Pick<FlightLog, 'id' | 'entityType' | 'organisationId' | 'deviceIdentifier' | 'deviceName'>;

/** The record of a log file that has just been found. A test file is sent as a table only if it is a flight's log. */
export const toFlightLog = (file: FileStat, finding: Finding): Omit<FlightLog, 'description'> => {
  const isCsv = finding.entityType === 'Sortie' && isDummyFlightLog(file.path);
  return {
    ...finding,
    flightLogUnsavedId: finding.id,
    name: isCsv ? dummyCsvFileName(file.path) : fileNameWithExtension(file.path),
    fileName: file.filename,
    purpose: 'dji-txt',
    contentType: isCsv ? 'text/vnd.aerowynd-v1+csv' : 'application/vnd.dji.txt+octet-stream',
    path: `${getBaseDirectory()}/${finding.id}.${isCsv ? 'csv' : 'txt'}`,
    originalPath: file.path,
    status: StoredAttachmentStatus.REQUIRES_UPLOADING,
    lastModified: file.lastModified,
    size: String(file.size),
    collectionTime: null,
  };
};

/**
 * Whether the server has the file. Its reply contains only names, so if several files have the same name, it must have
 * all of them.
 */
export const isOnServer = (reply: PreSyncCheckReply | null, fileName: string): boolean => {
  const entries = (reply || []).filter((entry) => entry.fileName === fileName);
  return entries.length > 0 && entries.every(({ exists }) => exists === true);
};
