import { fullNameOf } from '@/core/general';
import {
  getFlightLoggingLoading,
  getMissionResultsBackupLoading,
  getMissionResultsLoading,
  getOrgDetailsLoading,
  getPlanMissionStatusLoading,
  getServerDocumentationLoading,
} from '@/features/asyncState/selectors';
import { getFlightLogsRequireUploading } from '@/features/flightLogs/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getMissionListStatus, getSelectedOrg, getSelectedOrgName } from '@/features/missions/selectors/list';
import { getHasDirtyMissions, getMissionResultsStillSyncing } from '@/features/missions/selectors/results';
import { getOfflineMissionPlanningDetailsList } from '@/features/offlineMode/selectors';
import { OfflineModeStatus } from '@/features/offlineMode/types';
import type { RootState } from '@/store/rootState';

const isListLoading = (state: RootState) => getMissionListStatus(state) === 'LOADING';

export const getIsOrganisationLoading = (state: RootState): boolean =>
  isListLoading(state) || getOrgDetailsLoading(state);

/** Whether the app is loading data or sending the crew's work. */
export const getIsHomeBusy = (state: RootState): boolean =>
  isListLoading(state) ||
  getMissionResultsLoading(state) ||
  getPlanMissionStatusLoading(state) ||
  getServerDocumentationLoading(state) ||
  getMissionResultsBackupLoading(state) ||
  getMissionResultsStillSyncing(state) ||
  getOfflineMissionPlanningDetailsList(state).some(({ status }) => status === OfflineModeStatus.SYNCING) ||
  getFlightLoggingLoading(state);

export const getRequiresSyncing = (state: RootState): boolean =>
  getHasDirtyMissions(state) || getFlightLogsRequireUploading(state).length > 0;

export const getOrganisationTitle = (state: RootState): string => {
  const name = getSelectedOrgName(state);
  if (name !== null) return name;
  if (!getIsOrganisationLoading(state)) return 'Organisation Not Loaded';
  const user = getAuthUser(state);
  const selected = getSelectedOrg(state);
  if (selected === user?.defaultOrganisationId) return 'Loading Default Organisation';
  if (selected !== user?.personalOrganisationId) return 'Loading Organisation';
  return `Loading ${fullNameOf(user)}`;
};
