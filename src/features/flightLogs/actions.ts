import { createAction } from '@reduxjs/toolkit';
import type { StoredAttachmentStatus } from '@/features/attachments/types';
import type { MissionId } from '@/features/missions/types';
import type {
  BulkFlightLogList,
  DeviceFlightLogSummary,
  FlightLog,
  FlightLogMessage,
  HistoricalFlightsStatus,
} from './types';

export const updateNoticeVisibilityFlag = createAction('update_notice_visibility_flag', (value: boolean) => ({
  payload: { value },
}));

// ---- Flight-logging mode

export const startFlightLogging = createAction('start_flight_logging');

export const setupFlightLoggingTask = createAction('setup_flight_logging_task');

export const stopFlightLogging = createAction('stop_flight_logging');

export const runFlightLogSync = createAction('run_flight_log_sync');

export const syncingFlightLog = createAction('syncing_flight_log');

export const navToFlightLogModeScreen = createAction('nav_to_flight_log_mode_screen');

// ---- Stored flight logs

export const storeFlightLog = createAction('store_flight_log', (flightLog: FlightLog) => ({ payload: { flightLog } }));

/** Removes a log whose file disappeared before it was copied. */
export const forgetFlightLog = createAction('forget_flight_log', (id: string) => ({ payload: { id } }));

export const flightLogUploadStarted = createAction('flight_log_upload_started', (uri: string) => ({
  payload: { uri },
}));

export const flightLogUploadSuccess = createAction('flight_log_upload_success', (uri: string) => ({
  payload: { uri },
}));

export const flightLogUploadFailed = createAction('flight_log_upload_failed', (uri: string) => ({ payload: { uri } }));

export const updateFlightLog = createAction(
  'update_flight_log',
  (id: string, fileName: string, originalPath: string, status: StoredAttachmentStatus) => ({
    payload: { id, fileName, originalPath, status },
  }),
);

export const updateFlightLogMessage = createAction('update_flight_log_message', (message: FlightLogMessage | null) => ({
  payload: { message },
}));

/**
 * Moves everything that waits to be sent from a mission to its backup. There, the old `flights` are known by their
 * unsaved ids only.
 */
export const updateFlightLogOnBackup = createAction(
  'update_flight_log_on_backup',
  (id: MissionId, originalMissionId: MissionId, flights: { id: number; unsavedId: string }[] = []) => ({
    payload: { id, originalMissionId, flights },
  }),
);

export const updateIsSearchingForLogs = createAction('update_is_searching_for_logs', (isSearchingForLogs: boolean) => ({
  payload: { isSearchingForLogs },
}));

/** Sends the waiting logs of one mission, or of all without a `missionId`. */
export const syncFlightLogs = createAction('sync_flight_logs', (missionId?: MissionId | null) => ({
  payload: { missionId },
}));

export const updateDeviceFlightLogSummary = createAction(
  'update_device_flight_log_summary',
  (summary: DeviceFlightLogSummary) => ({ payload: { summary } }),
);

// ---- Logs of a past period

export const storeCurrentOrgFlightLogs = createAction(
  'store_bulk_flight_log_list',
  (bulkFlightLogList: BulkFlightLogList) => ({ payload: { bulkFlightLogList } }),
);

export const startUploadBulkFlightLogs = createAction(
  'upload_bulk_flight_log',
  (orgId: number, isUploading: boolean) => ({ payload: { orgId, isUploading } }),
);

export const setUploadBulkFlightLogsFailed = createAction('upload_bulk_FLIGHT_LOG_FAILED', (orgId: number) => ({
  payload: { orgId },
}));

export const navToHistoricalFlightScreen = createAction('nav_to_historical_flight_screen');

export const updateHistoricalFlightStatus = createAction(
  'update_historical_flight_status',
  (status: HistoricalFlightsStatus) => ({ payload: { status } }),
);

export const searchHistoricalFlightLog = createAction(
  'search_historical_flight_log',
  (startDate: string, endDate: string) => ({ payload: { startDate, endDate } }),
);

export const cancelHistoricalFlightSearch = createAction('cancel_historical_flight_search');

export const uploadHistoricalFlight = createAction('upload_historical_flight_log');

export const updateUploadingProgress = createAction('update_uploading_progress');

export const FlightLoggingActions = {
  UPDATE_NOTICE_VISIBILITY_FLAG: updateNoticeVisibilityFlag.type,
  START_FLIGHT_LOGGING_MODE: startFlightLogging.type,
  SETUP_FLIGHT_LOGGING_TASK: setupFlightLoggingTask.type,
  STOP_FLIGHT_LOGGING_MODE: stopFlightLogging.type,
  RUN_FLIGHT_LOG_SYNC: runFlightLogSync.type,
  SYNCING_FLIGHT_LOG: syncingFlightLog.type,
  STORE_BULK_FLIGHT_LOG_LIST: storeCurrentOrgFlightLogs.type,
  UPLOAD_BULK_FLIGHT_LOG: startUploadBulkFlightLogs.type,
  UPLOAD_BULK_FLIGHT_LOG_FAILED: setUploadBulkFlightLogsFailed.type,
  STORE_FLIGHT_LOG: storeFlightLog.type,
  FORGET_FLIGHT_LOG: forgetFlightLog.type,
  FLIGHT_LOG_UPLOAD_STARTED: flightLogUploadStarted.type,
  FLIGHT_LOG_UPLOAD_SUCCESS: flightLogUploadSuccess.type,
  FLIGHT_LOG_UPLOAD_FAILED: flightLogUploadFailed.type,
  UPDATE_FLIGHT_LOG: updateFlightLog.type,
  UPDATE_FLIGHT_LOG_MESSAGE: updateFlightLogMessage.type,
  UPDATE_FLIGHT_LOG_ON_BACKUP: updateFlightLogOnBackup.type,
  NAV_TO_FLIGHT_LOG_MODE_SCREEN: navToFlightLogModeScreen.type,
  UPDATE_IS_SEARCHING_FOR_LOGS: updateIsSearchingForLogs.type,
  SYNC_FLIGHT_LOGS: syncFlightLogs.type,
  UPDATE_DEVICE_FLIGHT_LOG_SUMMARY: updateDeviceFlightLogSummary.type,
} as const;

export const HistoricalFlightActions = {
  NAV_TO_HISTORICAL_FLIGHT_SCREEN: navToHistoricalFlightScreen.type,
  UPDATE_HISTORICAL_FLIGHT_STATUS: updateHistoricalFlightStatus.type,
  SEARCH_HISTORICAL_FLIGHT_LOG: searchHistoricalFlightLog.type,
  CANCEL_HISTORICAL_FLIGHT_SEARCH: cancelHistoricalFlightSearch.type,
  UPLOAD_HISTORICAL_FLIGHT_LOG: uploadHistoricalFlight.type,
  UPDATE_UPLOADING_PROGRESS: updateUploadingProgress.type,
} as const;
