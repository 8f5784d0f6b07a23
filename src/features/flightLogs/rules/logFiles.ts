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

/** The record of a file that has just been found. Only as a flight's log does a test file go as what it is. */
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

/** The reply knows files by name alone. One that it does not name is sent, and so are all of a name unless it holds all. */
export const isOnServer = (reply: PreSyncCheckReply | null, fileName: string): boolean => {
  const entries = (reply || []).filter((entry) => entry.fileName === fileName);
  return entries.length > 0 && entries.every(({ exists }) => exists === true);
};
