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

// Memoised, because formatting a time looks up the device's time zone, which is slow.
const getLastSyncText = createSelector(
  [getMissionResultsLastSyncDateTime, getSelectedOrgDateFormats],
  (lastSync, formats) => (lastSync ? formatOrgDateTime(lastSync, formats) : ''),
);

const IN_SYNC = [getMissionResultsSyncing, getMissionResultsStillSyncing, getMissionResultsLoading];

/** The text for the state of the sync or, without a connection, for whether missions can be planned offline. */
export const getSyncStatusText = (state: RootState): string => {
  const time = getLastSyncText(state);
  if (!getNetworkConnected(state))
    return getCurrentOrgOfflineMissionPlanningReady(state) ? `OFFLINE READY \n${time}` : 'OFFLINE PLANNING UNAVAILABLE';
  if (IN_SYNC.some((isUnderWay) => isUnderWay(state))) return 'DATA SYNCING';
  if (getHasUnsyncedWorkBesideDrafts(state)) return 'DATA NOT ALL SYNCED';
  return `DATA SYNCED ${time}`;
};
