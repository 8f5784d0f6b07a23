import { formatOrgDateTime } from '../../../core/orgDates';
import type { RootState } from '../../../store/rootState';
import { getMissionResultsLoading, getMissionResultsSyncing } from '../../asyncState/selectors';
import { getNetworkConnected } from '../../device/selectors';
import { getSelectedOrgDateFormats } from '../../missions/selectors/list';
import { getDirtyMissions, getMissionResultsLastSyncDateTime } from '../../missions/selectors/results';
import { MissionStatus } from '../../missions/types';
import { getCurrentOrgOfflineMissionPlanningReady } from '../../offlineMode/selectors';

/** Whether the device is ready to work without a connection, or how its data stands with the server. */
export const getSyncStatusText = (state: RootState): string => {
  const lastSync = getMissionResultsLastSyncDateTime(state);
  const time = lastSync ? formatOrgDateTime(lastSync, getSelectedOrgDateFormats(state)) : '';
  if (!getNetworkConnected(state))
    return getCurrentOrgOfflineMissionPlanningReady(state) ? `OFFLINE READY \n${time}` : 'OFFLINE PLANNING UNAVAILABLE';
  if (getMissionResultsSyncing(state) || getMissionResultsLoading(state)) return 'DATA SYNCING';
  if (getDirtyMissions(state).some(({ status }) => status !== MissionStatus.DRAFT)) return 'DATA NOT ALL SYNCED';
  return `DATA SYNCED ${time}`;
};
