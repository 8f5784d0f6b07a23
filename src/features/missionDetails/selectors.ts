import { createSelector } from '@reduxjs/toolkit';
import { isValidCoordinate } from '@/core/general';
import {
  getAttachmentLoading,
  getMissionResultsLoading,
  getMissionResultsSyncing,
  getServerDocumentationLoading,
} from '@/features/asyncState/selectors';
import { getDeviceLocation } from '@/features/device/selectors';
import { grantedApprovals } from '@/features/documentation/rules/groups';
import { getLocationCentre } from '@/features/map/rules/centres';
import type { Coordinate } from '@/features/map/types';
import { isTimerRunning } from '@/features/missions/rules/flights/currentFlight';
import {
  getCurrentMissionResult,
  getCurrentMissionResultLastError,
  getCurrentMissionSubStep,
  getCurrentSortieStatus,
  getDevicePrimaryRole,
} from '@/features/missions/selectors/currentResult';
import {
  getCurrentMission,
  getMissionById,
  getOrgSettings,
  getPermissionCanPlanStandardAndInstantMission,
  getPermissionIsForInstantMission,
} from '@/features/missions/selectors/list';
import { getCurrentMissionInList } from '@/features/missions/selectors/results';
import { MissionStatus, MissionType } from '@/features/missions/types';
import { getActionButtonColor } from '@/features/sortie/rules/flightRecordStep';
import { SortieStatus } from '@/features/sortie/types';
import { getMissionDetailsState, type RootState } from '@/store/rootState';
import { getOnTopFlightStatus } from './rules/overview';

export const getAuthorities = (state: RootState) => getMissionDetailsState(state).authorities;
export const getBatterySearchVisibility = (state: RootState) => getMissionDetailsState(state).isBatterySearchVisible;
export const getNotamsErrorCode = (state: RootState) => getMissionDetailsState(state).notamsErrorCode;
export const getMissionStepAnalytics = (state: RootState) => getMissionDetailsState(state).missionStepsAnalytics;
export const getDummyFlightLogging = (state: RootState) => getMissionDetailsState(state).dummyFlightLogging;
export const getMissionDetailsServiceabilityInputText = (state: RootState) => getMissionDetailsState(state).inputText;

/** Whether the mission opens as an instant mission. If the user may not fly those, it opens like any other mission. */
export const getOpensAsInstantMission = (state: RootState, missionId: number): boolean => {
  const mission = getMissionById(state, missionId);
  const type = mission?.type === MissionType.ORVANE_BACKUP ? mission.originalMissionType : mission?.type;
  const mayFly = getPermissionIsForInstantMission(state) || getPermissionCanPlanStandardAndInstantMission(state);
  const settings = getOrgSettings(state);
  const hasWorkflow = Boolean(settings?.instantMissionWorkflowId && settings.instantMissionWorkflowValid);
  return type === MissionType.INSTANT_MISSION && mayFly && hasWorkflow;
};

// ---- the sync of the open mission

const LOADINGS = [
  getServerDocumentationLoading,
  getAttachmentLoading,
  getMissionResultsLoading,
  getMissionResultsSyncing,
];

export const getIsMissionBusy = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  return LOADINGS.some((isLoading) => isLoading(state)) || Boolean(result?.syncing && result.dirty);
};
export const getIsSyncPending = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  return Boolean(result?.dirty && !result.syncing);
};
export const getHasSyncError = (state: RootState): boolean => {
  const error = getCurrentMissionResultLastError(state);
  return Boolean(error && !error.isCleared);
};

// ---- the open mission's screen

const getIsDeleted = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  return result?.status === MissionStatus.DELETED && !result.forBackup;
};

/** Whether the office has made the mission a draft again. */
export const getIsDraftAgain = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  return result?.status === MissionStatus.DRAFT && !result.forBackup;
};

/** Whether the crew has to decide about a backup of the working copy. Not asked before the flight has landed. */
export const getIsBackupAsked = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  return Boolean(result?.forBackup && !isTimerRunning(result));
};
/** Whether a refresh has removed the mission, or the office has deleted it and the device has no work to back up. */
export const getIsMissionGone = (state: RootState): boolean => getCurrentMissionInList(state) || getIsDeleted(state);
export const getCanRunMission = (state: RootState): boolean =>
  Boolean(
    getCurrentMissionResult(state) &&
      !getIsDeleted(state) &&
      !getIsDraftAgain(state) &&
      !getIsBackupAsked(state) &&
      getCurrentMission(state),
  );

export const getStepThemeColor = (state: RootState) =>
  getActionButtonColor(getCurrentMissionSubStep(state), getCurrentSortieStatus(state) === SortieStatus.ABORTED);

export const getMissionFlag = createSelector(
  [
    (state: RootState) => getCurrentMissionResult(state)?.status,
    getCurrentMissionSubStep,
    getCurrentSortieStatus,
    getDevicePrimaryRole,
    (state: RootState) => grantedApprovals(getCurrentMission(state)?.approvals).length > 0,
  ],
  (status, subStep, sortieStatus, isDevicePrimaryRole, hasApproval) =>
    getOnTopFlightStatus({ status, subStep, sortieStatus, isDevicePrimaryRole, hasApproval }),
);

const getCurrentMissionCentre = createSelector(
  [(state: RootState) => getCurrentMission(state)?.location],
  getLocationCentre,
);

/** Where the map starts: at the mission, else at the device. */
export const getInitialSpot = (state: RootState): Coordinate | null => {
  const { coordinates } = getDeviceLocation(state);
  const isLocated = isValidCoordinate(coordinates) && coordinates.longitude !== 0 && coordinates.latitude !== 0;
  return getCurrentMissionCentre(state) ?? (isLocated ? coordinates : null);
};

export const getMissionTime = (state: RootState) => {
  const mission = getCurrentMission(state);
  return getCurrentMissionResult(state)?.actualStartTime ?? mission?.actualStartTime ?? mission?.missionDate;
};
