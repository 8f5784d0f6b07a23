import { StoredAttachmentStatus } from '@/features/attachments/types';
import { type FlightLoggingState, HistoricalFlightsStatus } from '../types';

const { SEARCH, SEARCHING, UPLOADING } = HistoricalFlightsStatus;

/**
 * When the app starts, no search and no upload is running, so their marks are reset. Flight-logging mode stays on,
 * because the crew has chosen it.
 */
export const clearInterruptedRuns = (state: FlightLoggingState): Partial<FlightLoggingState> => {
  const { flightLogList, bulkFlightLogList, message } = state;
  const stage = bulkFlightLogList?.historicalFlightsStatus;
  return {
    flightLogList: flightLogList.map((log) =>
      log.status === StoredAttachmentStatus.UPLOADING
        ? { ...log, status: StoredAttachmentStatus.REQUIRES_UPLOADING }
        : log,
    ),
    isSearchingForLogs: false,
    // An upload is marked as successful from its beginning, so an interrupted one would look successful.
    ...(state.isUploadingBulkFlightLogs && { isUploadingBulkFlightLogs: false, isBulkFlightUploadSuccess: null }),
    ...((stage === SEARCHING || stage === UPLOADING) && {
      bulkFlightLogList: { ...bulkFlightLogList, historicalFlightsStatus: SEARCH },
    }),
    ...(message && { message: null }),
  };
};
