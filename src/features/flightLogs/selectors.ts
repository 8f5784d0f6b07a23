import { createSelector } from '@reduxjs/toolkit';
import { getFlightLoggingState, type RootState } from '../../store/rootState';
import { StoredAttachmentStatus } from '../attachments/types';

export const getFlightLogList = (state: RootState) => getFlightLoggingState(state).flightLogList;
export const getFlightLogMessage = (state: RootState) => getFlightLoggingState(state).message;

export const getFlightLogsRequireUploading = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ status }) => status === StoredAttachmentStatus.REQUIRES_UPLOADING),
);
