import { getNetworkConnected } from '@/features/device/selectors';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';

/** Returns true if the mission cannot be cloned without a connection, and tells the user so. */
export const refuseCloneOffline = (state: RootState): boolean => {
  if (getNetworkConnected(state) || getCurrentOrgOfflineMissionPlanningReady(state)) return false;
  alerts.show(
    "Unable to clone a mission due to your org's eligibility",
    'You are currently offline, clone a mission feature will be available when you re-connect to the internet',
  );
  return true;
};
