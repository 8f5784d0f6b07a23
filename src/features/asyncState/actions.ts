import { createAction } from '@reduxjs/toolkit';
import { AsyncStateKeys, type AsyncStateState } from './types';

/** Features use the named creators below. */
export const setAsyncState = createAction(
  'async_state/set_async_state',
  (feature: string, operation: string, isActive: boolean) => ({ payload: { feature, operation, isActive } }),
);
export const setOrgLoadingIds = createAction('async_state/set_org_loading_ids', (orgIds: number[]) => ({
  payload: { orgIds },
}));
export const removeOrgFromLoadingIds = createAction('async_state/remove_org_from_loading_ids', (orgId: number) => ({
  payload: { orgId },
}));

export const AsyncStateActions = {
  SET_ASYNC_STATE: setAsyncState.type,
  SET_ORG_LOADING_IDS: setOrgLoadingIds.type,
  REMOVE_ORG_FROM_LOADING_IDS: removeOrgFromLoadingIds.type,
} as const;

/** @alias */
export const setOrgDetailsLoadingIds = setOrgLoadingIds;

/** Records whether a draft is being submitted for approval. It is defined here, as only this slice handles it. */
export const updateApprovalSubmitStatus = createAction('update_approval_submit_status', (value: boolean) => ({
  payload: { value },
}));

const flag = <Feature extends keyof AsyncStateState>(
  feature: Feature,
  operation: keyof AsyncStateState[Feature] & string,
) => [() => setAsyncState(feature, operation, true), () => setAsyncState(feature, operation, false)] as const;

export const [startAirspaceCheckFetchNoticeLoading, stopAirspaceCheckFetchNoticeLoading] = flag(
  AsyncStateKeys.AIRSPACE,
  'fetchNoticeLoading',
);
export const [startAirspaceCheckLoading, stopAirspaceCheckLoading] = flag(AsyncStateKeys.AIRSPACE, 'loading');
export const [startAirspaceLoadingMissionData, stopAirspaceLoadingMissionData] = flag(
  AsyncStateKeys.AIRSPACE,
  'loadingMissionData',
);
export const [startAttachmentLoading, stopAttachmentLoading] = flag(AsyncStateKeys.ATTACHMENT, 'loading');
export const [startFlightLoggingLoading, stopFlightLoggingLoading] = flag(AsyncStateKeys.FLIGHT_LOGGING, 'loading');
export const [startInFieldMaintenanceLoading, stopInFieldMaintenanceLoading] = flag(
  AsyncStateKeys.IN_FIELD_MAINTENANCE,
  'loading',
);
export const [startInstantMissionAirspaceCheckLoading, stopInstantMissionAirspaceCheckLoading] = flag(
  AsyncStateKeys.INSTANT_MISSION,
  'airspaceCheckLoading',
);
export const [startInstantMissionLoading, stopInstantMissionLoading] = flag(
  AsyncStateKeys.INSTANT_MISSION,
  'instantMissionLoading',
);
export const [startInstantMissionCalibrating, stopInstantMissionCalibrating] = flag(
  AsyncStateKeys.INSTANT_MISSION,
  'calibrating',
);
export const [startMapStyleLoading, stopMapStyleLoading] = flag(AsyncStateKeys.MAP_STYLE, 'loading');
export const [startMissionDetailsFetchNoticeLoading, stopMissionDetailsFetchNoticeLoading] = flag(
  AsyncStateKeys.MISSION_DETAILS,
  'fetchNoticeLoading',
);
export const [startMissionDetailsLoadingBatterySets, stopMissionDetailsLoadingBatterySets] = flag(
  AsyncStateKeys.MISSION_DETAILS,
  'loadingBatterySets',
);
export const [startMissionDetailsLoadingNotams, stopMissionDetailsLoadingNotams] = flag(
  AsyncStateKeys.MISSION_DETAILS,
  'loadingNotams',
);
export const [startMissionListLoading, stopMissionListLoading] = flag(AsyncStateKeys.MISSION_LIST, 'loading');
export const [startMissionResultsBackupLoading, stopMissionResultsBackupLoading] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'backupLoading',
);
export const [startAskingCrew, stopAskingCrew] = flag(AsyncStateKeys.MISSION_RESULTS, 'isCrewAsked');
export const [startMissionResultsIsCloningMission, stopMissionResultsIsCloningMission] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isCloningMission',
);
export const [startMissionResultsIsDraftSyncing, stopMissionResultsIsDraftSyncing] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isDraftSyncing',
);
export const [startMissionResultsIsDraftSyncingInMissionPlanning, stopMissionResultsIsDraftSyncingInMissionPlanning] =
  flag(AsyncStateKeys.MISSION_RESULTS, 'isDraftSyncingInMissionPlanning');
export const [startMissionResultsIsSavingMissionInPlanning, stopMissionResultsIsSavingMissionInPlanning] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isSavingMissionInPlanning',
);
export const [startMissionResultsIsMissionDiscussionsSyncing, stopMissionResultsIsMissionDiscussionsSyncing] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'isMissionDiscussionsSyncing',
);
export const [, stopMissionResultsLoading] = flag(AsyncStateKeys.MISSION_RESULTS, 'loading');
export const [startMissionResultsMissingMissionCheckLoading, stopMissionResultsMissingMissionCheckLoading] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'missingMissionCheckLoading',
);
export const [startMissionResultsMissionSyncing, stopMissionResultsMissionSyncing] = flag(
  AsyncStateKeys.MISSION_RESULTS,
  'missionSyncing',
);
export const [startMissionResultsSyncing, stopMissionResultsSyncing] = flag(AsyncStateKeys.MISSION_RESULTS, 'syncing');
export const [startNativeCapabilitiesIsLoadingDeviceInfo, stopNativeCapabilitiesIsLoadingDeviceInfo] = flag(
  AsyncStateKeys.NATIVE_CAPABILITIES,
  'isLoadingDeviceInfo',
);
export const [startNotficationUserNotificationsLoading, stopNotificationUserNotificationsLoading] = flag(
  AsyncStateKeys.NOTIFICATION,
  'userNotificationsLoading',
);
export const [startNotficationUserNotificationsSyncing, stopNotificationUserNotificationsSyncing] = flag(
  AsyncStateKeys.NOTIFICATION,
  'userNotificationsSyncing',
);
export const [startOfflineModeSyncingStatus, stopOfflineModeSyncingStatus] = flag(
  AsyncStateKeys.OFFLINE_MODE,
  'syncingStatus',
);
export const [startOrgDetailsLoading, stopOrgDetailsLoading] = flag(AsyncStateKeys.ORG_DETAILS, 'loading');
export const [startBackgroundOrgDetailsLoading, stopBackgroundOrgDetailsLoading] = flag(
  AsyncStateKeys.ORG_DETAILS,
  'backgroundLoading',
);
export const [startPlanMissionIsPreparingDraftData, stopPlanMissionIsPreparingDraftData] = flag(
  AsyncStateKeys.PLAN_MISSION,
  'isPreparingDraftData',
);
export const [startPlanMissionResubmitLoading, stopPlanMissionResubmitLoading] = flag(
  AsyncStateKeys.PLAN_MISSION,
  'resubmitLoading',
);
export const [startPlanMissionLoadingRegisters, stopPlanMissionLoadingRegisters] = flag(
  AsyncStateKeys.PLAN_MISSION,
  'loadingRegisters',
);
export const [startServerDocumentationLoading, stopServerDocumentationLoading] = flag(
  AsyncStateKeys.SERVER_DOCUMENTATION,
  'loading',
);
export const [startSettingsIsDownloading, stopSettingsIsDownloading] = flag(AsyncStateKeys.SETTINGS, 'isDownloading');
export const [startVerificationLoading, stopVerificationLoading] = flag(AsyncStateKeys.VERIFICATION, 'loading');
export const [startMissionTypeSwitching, stopMissionTypeSwitching] = flag(
  AsyncStateKeys.HOME,
  'isSwitchingMissionType',
);
