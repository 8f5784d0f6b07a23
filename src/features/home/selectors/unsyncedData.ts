import { getFlightLogsRequireUploading } from '@/features/flightLogs/selectors';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getDirtyMissions } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { describeUnsynced } from '../rules/unsyncedData';

/** What a logout would lose, in words; empty when there is nothing. Photos and maintenance records are not counted. */
export const getUnsyncedData = (state: RootState): string =>
  describeUnsynced(getDirtyMissions(state).length, getFlightLogsRequireUploading(state).length) ||
  (getHasPendingUploads(state) ? 'unsynced data' : '');
