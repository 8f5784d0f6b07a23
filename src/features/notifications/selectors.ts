import { getAirspaceCheckJurisdiction } from '@/features/airspace/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById, getPersonalOrgFeatureFlags, getSelectedOrgDetail } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { getOfflineMissionCandidates } from '@/features/offlineMode/selectors';
import { getNotificationsState, type RootState } from '@/store/rootState';
import { isPushNotificationEnabled } from './rules/isPushNotificationEnabled';

export const getIsPushEnabled = (state: RootState) => isPushNotificationEnabled(getPersonalOrgFeatureFlags(state));
export const getCanReachNotifications = (state: RootState) => getIsPushEnabled(state) && getNetworkConnected(state);
/** The organisation whose notifications are fetched; undefined if the user does not belong to the selected one. */
export const getNotifyingOrgId = (state: RootState) => getSelectedOrgDetail(state)?.id;

export const getAllUserNotifications = (state: RootState) => getNotificationsState(state).userNotifications;
export const getNotificationCurrentPage = (state: RootState) => getNotificationsState(state).currentPage;
export const getFcmToken = (state: RootState) => getNotificationsState(state).fcmToken;
export const getLocalAPNSToken = (state: RootState) => getNotificationsState(state).localAPNSToken;

// ---- of airspace jurisdictions

export const getAllEnhancedNotifications = (state: RootState) => getNotificationsState(state).enhancedNotifications;
export const getEnhancedNotificationsByJurisdiction = (state: RootState) =>
  getAllEnhancedNotifications(state).find((record) => record.jurisdictionCode === getAirspaceCheckJurisdiction(state));
export const getJurisdictionNotifications = (state: RootState) =>
  getEnhancedNotificationsByJurisdiction(state)?.notifications;

export const getDisclaimerList = (state: RootState) => getNotificationsState(state).disclaimerList;
export const getDisclaimerByAirspaceCheckJurisdiction = (state: RootState) =>
  getDisclaimerList(state).find(({ jurisdiction }) => jurisdiction === getAirspaceCheckJurisdiction(state));

// ---- of running missions

export const getMissionByIdNotificationsDetails = (state: RootState, missionId: MissionId) =>
  getNotificationsState(state).missionNotifications.find((record) => record.missionId === missionId);

export const getMissionNotificationName = (state: RootState, missionId: MissionId): string =>
  (isServerId(missionId)
    ? getMissionById(state, missionId)
    : getOfflineMissionCandidates(state)?.find((candidate) => candidate.missionId === missionId)
  )?.name ?? '';
