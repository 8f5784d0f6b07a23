import { createSelector } from '@reduxjs/toolkit';
import { formatOrgDateTime } from '@/core/orgDates';
import { getMissionResultsLoading, getMissionResultsSyncing } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import {
  getMissionResultsLastSyncDateTime,
  getMissionResultsStillSyncing,
} from '@/features/missions/selectors/results';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { getHasUnsyncedWorkBesideDrafts } from './unsyncedData';

// Writing a time asks the system for its zone, which takes longer than all else that follows an action.
const getLastSyncText = createSelector(
  [getMissionResultsLastSyncDateTime, getSelectedOrgDateFormats],
  (lastSync, formats) => (lastSync ? formatOrgDateTime(lastSync, formats) : ''),
);

const IN_SYNC = [getMissionResultsSyncing, getMissionResultsStillSyncing, getMissionResultsLoading];

/** Whether the device is ready to work without a connection, or how its data stands with the server. */
export const getSyncStatusText = (state: RootState): string => {
  const time = getLastSyncText(state);
  if (!getNetworkConnected(state))
    return getCurrentOrgOfflineMissionPlanningReady(state) ? `OFFLINE READY \n${time}` : 'OFFLINE PLANNING UNAVAILABLE';
  if (IN_SYNC.some((isUnderWay) => isUnderWay(state))) return 'DATA SYNCING';
  if (getHasUnsyncedWorkBesideDrafts(state)) return 'DATA NOT ALL SYNCED';
  return `DATA SYNCED ${time}`;
};
