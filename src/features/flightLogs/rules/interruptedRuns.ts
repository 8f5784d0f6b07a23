import { StoredAttachmentStatus } from '@/features/attachments/types';
import { type FlightLoggingState, HistoricalFlightsStatus } from '../types';

const { SEARCH, SEARCHING, UPLOADING } = HistoricalFlightsStatus;

/** After a start no search and no upload runs. The logging mode is the crew's choice and stays on. */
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
    // An upload counts as a success from its beginning.
    ...(state.isUploadingBulkFlightLogs && { isUploadingBulkFlightLogs: false, isBulkFlightUploadSuccess: null }),
    ...((stage === SEARCHING || stage === UPLOADING) && {
      bulkFlightLogList: { ...bulkFlightLogList, historicalFlightsStatus: SEARCH },
    }),
    ...(message && { message: null }),
  };
};
