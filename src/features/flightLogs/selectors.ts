import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST } from '@/core/selecting';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { getDeviceName, getDeviceUniqueId } from '@/features/device/selectors';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getFlightLoggingState, type RootState } from '@/store/rootState';
import { isBetween } from './rules/times';
import { COMPLETED } from './types';

export const getFlightLogList = (state: RootState) => getFlightLoggingState(state).flightLogList;
export const getFlightLogMessage = (state: RootState) => getFlightLoggingState(state).message;

export const getFlightLogsRequireUploading = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ status }) => status === StoredAttachmentStatus.REQUIRES_UPLOADING),
);

/** The logs that are waiting to be sent or are being sent. */
export const getUnsentFlightLogs = createSelector([getFlightLogList], (flightLogs) => flightLogs.filter(isUnsentFile));

export const getIsSearchingForLogs = (state: RootState) => getFlightLoggingState(state).isSearchingForLogs;

export const getStoredSortieFlightLogs = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ entityType }) => entityType === 'Sortie'),
);

export const getUnassociatedFlightLogsForCurrentMission = createSelector(
  [getStoredSortieFlightLogs, getCurrentMissionId],
  (flightLogs, currentId) => flightLogs.filter(({ missionId, sortieId }) => missionId === currentId && !sortieId),
);

// ---- flight-logging mode

export const getNoticeVisibilityFlag = (state: RootState) => getFlightLoggingState(state).isNoticeVisible;
export const getLoggingStartTime = (state: RootState) => getFlightLoggingState(state).loggingTaskStartTime;
export const getIsDeviceLogging = (state: RootState) => getFlightLoggingState(state).isLoggingDevice;

export const getStoredOrgFlightLogs = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ entityType }) => entityType === 'Organisation'),
);

/** The logs that have been written since flight-logging mode was last started. */
export const getCurrentLoggingOrgFlightLogs = createSelector(
  [getStoredOrgFlightLogs, getLoggingStartTime],
  (flightLogs, start) =>
    flightLogs.filter(({ lastModified }) => isBetween(lastModified, Date.parse(start), Date.now())),
);

export const getCurrentLoggingSyncedOrgFlightLog = createSelector([getCurrentLoggingOrgFlightLogs], (flightLogs) =>
  flightLogs.filter(({ description, status }) => description === COMPLETED && status === StoredAttachmentStatus.SYNCED),
);

// ---- logs of a past period

export const getIsUploadingBulkFlightLogs = (state: RootState) =>
  getFlightLoggingState(state).isUploadingBulkFlightLogs;
export const getBulkFlightLogList = (state: RootState) => getFlightLoggingState(state).bulkFlightLogList;
export const getHistoricalFlightInTotal = (state: RootState) => getBulkFlightLogList(state)?.total ?? 0;
export const getHistoricalFlightInProgress = (state: RootState) => getBulkFlightLogList(state)?.progress ?? 0;
export const getSearchStatus = (state: RootState) => getBulkFlightLogList(state)?.historicalFlightsStatus ?? null;
export const getValidLog = (state: RootState) => getBulkFlightLogList(state)?.files ?? EMPTY_LIST;

/** The details of this device that are sent with every log it finds. */
export const getFindingDevice = createSelector([getDeviceUniqueId, getDeviceName], (id, name) => ({
  deviceIdentifier: id ?? '',
  deviceName: name ?? '',
}));
