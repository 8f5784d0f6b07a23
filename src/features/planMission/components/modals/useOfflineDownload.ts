import { useSelector } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { getSelectedOrgPlanMissionStatus } from '@/features/asyncState/selectors';
import { getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import {
  getCurrentOrgOfflineMissionPlanningDetails,
  getCurrentOrgOfflineMissionPlanningReady,
} from '@/features/offlineMode/selectors';
import { OfflineModeStatus } from '@/features/offlineMode/types';
import type { RootState } from '@/store/rootState';
import { getCurrentPlanningDetails } from '../../selectors';

const getOfflineDownload = (state: RootState): 'running' | 'missing' | null => {
  const isWanted = getSelectedOrgFeatureFlags(state)?.includes(FeatureFlag.FEATURE_OFFLINE_MISSION_PLANNING);
  if (isWanted === false || getCurrentOrgOfflineMissionPlanningReady(state)) return null;
  // The download starts at the end of the organisation's sync.
  if (getSelectedOrgPlanMissionStatus(state).status === 'loading') return 'running';
  if (getCurrentOrgOfflineMissionPlanningDetails(state)?.status === OfflineModeStatus.SYNCING) return 'running';
  return isWanted && getCurrentPlanningDetails(state) ? 'missing' : null;
};

/** The state of the first download for offline planning; null if there is nothing to download. */
export const useOfflineDownload = () => useSelector(getOfflineDownload);
