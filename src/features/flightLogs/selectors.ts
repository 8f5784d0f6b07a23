import { createSelector } from '@reduxjs/toolkit';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getFlightLoggingState, type RootState } from '@/store/rootState';

export const getFlightLogList = (state: RootState) => getFlightLoggingState(state).flightLogList;
export const getFlightLogMessage = (state: RootState) => getFlightLoggingState(state).message;

export const getFlightLogsRequireUploading = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ status }) => status === StoredAttachmentStatus.REQUIRES_UPLOADING),
);

/** Waiting or under way. */
export const getUnsentFlightLogs = createSelector([getFlightLogList], (flightLogs) => flightLogs.filter(isUnsentFile));

export const getIsSearchingForLogs = (state: RootState) => getFlightLoggingState(state).isSearchingForLogs;

export const getStoredSortieFlightLogs = createSelector([getFlightLogList], (flightLogs) =>
  flightLogs.filter(({ entityType }) => entityType === 'Sortie'),
);

export const getUnassociatedFlightLogsForCurrentMission = createSelector(
  [getStoredSortieFlightLogs, getCurrentMissionId],
  (flightLogs, currentId) => flightLogs.filter(({ missionId, sortieId }) => missionId === currentId && !sortieId),
);
