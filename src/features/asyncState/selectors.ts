import { getAsyncState, getMissionListState, type RootState } from '@/store/rootState';
import { AsyncStateKeys, type AsyncStateState, idlePlanMissionOrgStatus, type PlanMissionOrgStatuses } from './types';

const flag =
  <Feature extends keyof AsyncStateState, Operation extends keyof AsyncStateState[Feature]>(
    feature: Feature,
    operation: Operation,
  ) =>
  (state: RootState) =>
    getAsyncState(state)[feature][operation];

export const getAirspaceCheckFetchNoticeLoading = flag(AsyncStateKeys.AIRSPACE, 'fetchNoticeLoading');
export const getAirspaceCheckLoading = flag(AsyncStateKeys.AIRSPACE, 'loading');
export const getAirspaceLoadingMissionData = flag(AsyncStateKeys.AIRSPACE, 'loadingMissionData');
export const getAttachmentLoading = flag(AsyncStateKeys.ATTACHMENT, 'loading');
export const getFlightLoggingLoading = flag(AsyncStateKeys.FLIGHT_LOGGING, 'loading');
export const getInstantMissionAirspaceCheckLoading = flag(AsyncStateKeys.INSTANT_MISSION, 'airspaceCheckLoading');
export const getInstantMissionLoading = flag(AsyncStateKeys.INSTANT_MISSION, 'instantMissionLoading');
export const getInstantMissionCalibrating = flag(AsyncStateKeys.INSTANT_MISSION, 'calibrating');
export const getMapStyleLoading = flag(AsyncStateKeys.MAP_STYLE, 'loading');
export const getMissionDetailsFetchNoticeLoading = flag(AsyncStateKeys.MISSION_DETAILS, 'fetchNoticeLoading');
export const getMissionDetailsLoadingBatterySets = flag(AsyncStateKeys.MISSION_DETAILS, 'loadingBatterySets');
export const getMissionDetailsLoadingNotams = flag(AsyncStateKeys.MISSION_DETAILS, 'loadingNotams');
export const getMissionListLoading = flag(AsyncStateKeys.MISSION_LIST, 'loading');
export const getMissionResultsBackupLoading = flag(AsyncStateKeys.MISSION_RESULTS, 'backupLoading');
export const getIsCrewAsked = flag(AsyncStateKeys.MISSION_RESULTS, 'isCrewAsked');
export const getMissionResultsIsCloningMission = flag(AsyncStateKeys.MISSION_RESULTS, 'isCloningMission');
export const getMissionResultsIsDraftSyncing = flag(AsyncStateKeys.MISSION_RESULTS, 'isDraftSyncing');
export const getMissionResultsIsDraftSyncingInMissionPlanning = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isDraftSyncingInMissionPlanning',
);
export const getMissionResultsIsSavingMissionInPlanning = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isSavingMissionInPlanning',
);
export const getMissionResultsIsMissionDiscussionsSyncing = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isMissionDiscussionsSyncing',
);
export const getMissionResultsLoading = flag(AsyncStateKeys.MISSION_RESULTS, 'loading');
export const getMissionResultsMissingMissionCheckLoading = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'missingMissionCheckLoading',
);
export const getMissionResultsMissionSyncing = flag(AsyncStateKeys.MISSION_RESULTS, 'missionSyncing');
export const getMissionResultsSyncing = flag(AsyncStateKeys.MISSION_RESULTS, 'syncing');
export const getNativeCapabilitiesIsLoadingDeviceInfo = flag(AsyncStateKeys.NATIVE_CAPABILITIES, 'isLoadingDeviceInfo');
export const getNotificationUserNotificationsLoading = flag(AsyncStateKeys.NOTIFICATION, 'userNotificationsLoading');
export const getNotificationUserNotificationsSyncing = flag(AsyncStateKeys.NOTIFICATION, 'userNotificationsSyncing');
export const getOfflineModeSyncingStatus = flag(AsyncStateKeys.OFFLINE_MODE, 'syncingStatus');
export const getOrgDetailsLoading = flag(AsyncStateKeys.ORG_DETAILS, 'loading');
export const getBackgroundOrgDetailsLoading = flag(AsyncStateKeys.ORG_DETAILS, 'backgroundLoading');
export const getPlanMissionIsPreparingDraftData = flag(AsyncStateKeys.PLAN_MISSION, 'isPreparingDraftData');
export const getPlanMissionResubmitLoading = flag(AsyncStateKeys.PLAN_MISSION, 'resubmitLoading');
export const getPlanMissionIsSavingDraft = flag(AsyncStateKeys.PLAN_MISSION, 'isSavingDraft');
export const getPlanMissionLoadingRegisters = flag(AsyncStateKeys.PLAN_MISSION, 'loadingRegisters');
export const getServerDocumentationLoading = flag(AsyncStateKeys.SERVER_DOCUMENTATION, 'loading');
export const getSettingsIsDownloading = flag(AsyncStateKeys.SETTINGS, 'isDownloading');
export const getVerificationLoading = flag(AsyncStateKeys.VERIFICATION, 'loading');
export const getIsSwitchingMissionType = flag(AsyncStateKeys.HOME, 'isSwitchingMissionType');

export const getOrgDetailsLoadingIds = flag(AsyncStateKeys.ORG_DETAILS, 'loadingOrgIds');

export const getPlanMissionStatus = flag(AsyncStateKeys.PLAN_MISSION, 'status');
export const getPlanMissionStatusLoading = (state: RootState) => getPlanMissionStatus(state).loading;
export const getPlanMissionStatusLoadingDraft = (state: RootState) => getPlanMissionStatus(state).loadingDraft;
export const getPlanMissionOrgStatuses = flag(AsyncStateKeys.PLAN_MISSION, 'orgStatus');

const statusOf = (statuses: PlanMissionOrgStatuses, orgId: unknown) =>
  (typeof orgId === 'number' && statuses[orgId]) || idlePlanMissionOrgStatus;

export const makeGetPlanMissionOrgStatus = (orgId: number) => (state: RootState) =>
  statusOf(getPlanMissionOrgStatuses(state), orgId);
export const getSelectedOrgPlanMissionStatus = (state: RootState) =>
  statusOf(getPlanMissionOrgStatuses(state), getMissionListState(state).orgSelected);
