import type { StoredAttachmentStatus } from '@/features/attachments/types';
import type { MissionId } from '@/features/missions/types';

/** A flight-log file picked up from a drone app's folder, with the app's own copy of it. */
export type FlightLog = {
  /** The same as `flightLogUnsavedId`. */
  id: string;
  flightLogUnsavedId: string;
  entityType: 'Organisation' | 'Sortie';
  /** Sent as the upload's file name. */
  name: string;
  /** The name of the file that was found. The server's check answers with it. */
  fileName: string;
  description: string;
  purpose: string;
  contentType: string;
  /** The path of the app's own copy. */
  path: string;
  originalPath: string;
  status: StoredAttachmentStatus;
  organisationId: number;
  /** Milliseconds since the epoch. */
  lastModified: number;
  deviceIdentifier: string;
  deviceName: string;
  /** Bytes, in decimal digits. */
  size: string;
  /** Logs of a flight only. */
  missionId?: MissionId;
  /** Logs of a flight only: its server id, else its unsaved id; null while no flight matches. */
  sortieId?: number | string | null;
  collectionTime: null;
};

/** The `description` of an organisation's log. A log is completed, and copied, once its file has stopped changing. */
export const UNCOMPLETED = 'Uncompleted';
export const COMPLETED = 'Completed';

/** The organisation, the mission and the flight to which a log is uploaded. */
export type FlightLogPlace = { organisationId: number; missionId?: number; flightId?: number };

/** A found file, hashed to ask the server whether it already has it. */
export type PreSyncCheckFile = {
  /** SHA-512, hexadecimal. */
  checksum: string;
  fileName: string;
  fileSize: number;
  /** Milliseconds since the epoch. */
  lastModified: number;
  path: string;
  exists: boolean;
  /** The stored log's id, where the file has one. */
  id?: string;
};

export type PreSyncCheckReply = Pick<PreSyncCheckFile, 'fileName' | 'exists'>[];

export enum FlightLogMessage {
  FAIL = 'Flight logs upload failed',
  SUCCESS = 'Flight logs uploaded successfully',
  UPLOADING = 'Flight logs uploading...',
}

export enum HistoricalFlightsStatus {
  ERROR = 'error',
  DISCONNECT = 'disconnect',
  SEARCH = 'search',
  SEARCHING = 'searching',
  SEARCHED = 'searched',
  UPLOADING = 'uploading',
  UPLOADED = 'uploaded',
  NEW_SEARCH = 'new_search',
  NO_PERMISSION = 'no_permission',
}

/** The result of a search for the flight logs of a past period. */
export type BulkFlightLogList = {
  organisationId: number;
  historicalFlightsStatus: HistoricalFlightsStatus;
  /** The number of files that the server does not have. */
  total: number;
  /** The number of files uploaded so far. */
  progress: number;
  files: PreSyncCheckFile[];
};

/** Number of flight-log files by folder path. */
export type DeviceFlightLogSummary = Record<string, { count: number }>;

export type FlightLoggingState = {
  isNoticeVisible: boolean;
  isLoggingDevice: boolean;
  isSearchingForLogs: boolean;
  loggingTaskStartTime: string;
  isUploadingBulkFlightLogs: boolean;
  /** Contains only the search's status until the first search has ended. */
  bulkFlightLogList: Partial<BulkFlightLogList> | null;
  isBulkFlightUploadSuccess: boolean | null;
  flightLogList: FlightLog[];
  message?: FlightLogMessage | null;
  deviceFlightLogSummary: DeviceFlightLogSummary;
};

export const initialFlightLoggingState: FlightLoggingState = {
  isNoticeVisible: true,
  isLoggingDevice: false,
  isSearchingForLogs: false,
  loggingTaskStartTime: '',
  isUploadingBulkFlightLogs: false,
  bulkFlightLogList: null,
  isBulkFlightUploadSuccess: null,
  flightLogList: [],
  deviceFlightLogSummary: {},
};
