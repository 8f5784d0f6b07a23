import type { Store, UnknownAction } from '@reduxjs/toolkit';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { stopMissionResultsBackupLoading } from '@/features/asyncState/actions';
import { checkDeviceConnection, checkUserPostLogin } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { navToInteractionView, setOnVerify, verifyStoredTokens } from '@/features/login/actions';
import { getAuthentications } from '@/features/login/selectors';
import { isLaunchSyncDone, markLaunchSyncDone } from '@/features/missionSync/rules/launchSync';
import { refreshMissionList, refreshMissions } from '@/features/missions/actions/list';
import {
  getOrgUpdatedAt,
  getPullRefreshStatus,
  getSelectedOrg,
  getSelectedOrgDetail,
} from '@/features/missions/selectors/list';
import { getMayHaveMissedNews } from '@/features/missions/selectors/missedNews';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { getPlanningOrgId } from '@/features/planMission/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import type { RootState } from '@/store/rootState';

/** Syncs everything the first time after a sign-in. Later, it usually refreshes the list only if work waits. */
const chooseRefresh = (state: RootState, openScreens: string[]): UnknownAction | undefined => {
  const isConnected = getNetworkConnected(state);
  // While a mission's screen is open, only that mission is synced. Reporting the connection again starts that.
  if (openScreens.includes('missionDetail')) return checkDeviceConnection(isConnected);
  if (!getIsAutoSync(state) && !getPullRefreshStatus(state)) return undefined;
  if (!planningSyncFlags.scopeSyncToPlanning) return refreshMissions();
  // If the user has lost the selected organisation, only a full refresh can select another one.
  if (isLaunchSyncDone()) return getSelectedOrgDetail(state) ? refreshMissionList(true) : refreshMissions();
  if (isConnected) markLaunchSyncDone();
  const planningOrgId = getPlanningOrgId(state);
  return openScreens.includes('planMission') && planningOrgId !== null
    ? syncCurrentOrg(planningOrgId, 'launchInPlanning')
    : refreshMissions();
};

/**
 * Asks the user to sign in if nobody is signed in, and checks the stored tokens. Every home screen calls this first.
 */
export const checkSignIn = ({ dispatch, getState }: Store<RootState>) => {
  if (!getAuthentications(getState()).isAuthenticated) {
    dispatch(setOnVerify(true));
    dispatch(navToInteractionView());
  }
  dispatch(verifyStoredTokens());
};

/** Refreshes the list if the office may have changed missions while there was no connection. */
export const catchUpOnNews = ({ dispatch, getState }: Store<RootState>) => {
  const state = getState();
  if (!getIsAutoSync(state) || !getMayHaveMissedNews(state)) return;
  // If the first sync was interrupted, the organisations or their planning data are missing too.
  const isSynced = getOrgUpdatedAt(state, getSelectedOrg(state)) !== null;
  dispatch(isSynced ? refreshMissionList() : refreshMissions());
};

/** `openScreens` are the names of all screens on the list's stack, including those above it. */
export const enterMissionList = (store: Store<RootState>, openScreens: string[], isFromAirspaceCheck = false) => {
  const { dispatch, getState } = store;
  checkSignIn(store);
  if (isFromAirspaceCheck) return;
  const refresh = chooseRefresh(getState(), openScreens);
  if (refresh) dispatch(refresh);
  dispatch(checkUserPostLogin());
  dispatch(stopMissionResultsBackupLoading());
};
