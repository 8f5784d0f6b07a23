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

/** The first entry after a sign-in syncs everything, later ones as a rule no more than what waits to be sent. */
const chooseRefresh = (state: RootState, openScreens: string[]): UnknownAction | undefined => {
  const isConnected = getNetworkConnected(state);
  // The running mission alone is synced, by the connection that is announced anew.
  if (openScreens.includes('missionDetail')) return checkDeviceConnection(isConnected);
  if (!getIsAutoSync(state) && !getPullRefreshStatus(state)) return undefined;
  if (!planningSyncFlags.scopeSyncToPlanning) return refreshMissions();
  // The running mission of an organisation that the user has lost may have selected it again.
  if (isLaunchSyncDone()) return getSelectedOrgDetail(state) ? refreshMissionList(true) : refreshMissions();
  if (isConnected) markLaunchSyncDone();
  const planningOrgId = getPlanningOrgId(state);
  return openScreens.includes('planMission') && planningOrgId !== null
    ? syncCurrentOrg(planningOrgId, 'launchInPlanning')
    : refreshMissions();
};

/** What each home screen does first. */
export const checkSignIn = ({ dispatch, getState }: Store<RootState>) => {
  if (!getAuthentications(getState()).isAuthenticated) {
    dispatch(setOnVerify(true));
    dispatch(navToInteractionView());
  }
  dispatch(verifyStoredTokens());
};

/** For a list that is in front, or comes there again, while there is a connection. */
export const catchUpOnNews = ({ dispatch, getState }: Store<RootState>) => {
  const state = getState();
  if (!getIsAutoSync(state) || !getMayHaveMissedNews(state)) return;
  // Where the first sync was cut off, the organisations or their planning data are missing too.
  const isSynced = getOrgUpdatedAt(state, getSelectedOrg(state)) !== null;
  dispatch(isSynced ? refreshMissionList() : refreshMissions());
};

/** `openScreens` are the names of all that lie on the same stack, also above the list. */
export const enterMissionList = (store: Store<RootState>, openScreens: string[], isFromAirspaceCheck = false) => {
  const { dispatch, getState } = store;
  checkSignIn(store);
  if (isFromAirspaceCheck) return;
  const refresh = chooseRefresh(getState(), openScreens);
  if (refresh) dispatch(refresh);
  dispatch(checkUserPostLogin());
  dispatch(stopMissionResultsBackupLoading());
};
