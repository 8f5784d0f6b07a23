import { createSelector } from '@reduxjs/toolkit';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { getFlightLoggingState, type RootState } from '@/store/rootState';

export const getFlightLogList = (state: RootState) => getFlightLoggingState(state).flightLogList;
export const getFlightLogMessage = (state: RootState) => getFlightLoggingState(state).message;

export const getFlightLogsRequireUploading = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ status }) => status === StoredAttachmentStatus.REQUIRES_UPLOADING),
);

/** Waiting or under way. */
export const getUnsentFlightLogs = createSelector([getFlightLogList], (flightLogs) => flightLogs.filter(isUnsentFile));
