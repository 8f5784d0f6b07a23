import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST, indexById, KEEP_EQUAL } from '@/core/selecting';
import { getMissionResultsState, type RootState } from '@/store/rootState';
import { isInstantTimerRunning, isTimerRunning } from '../rules/flights/currentFlight';
import { isServerId } from '../rules/ids';
import { hasInstantFlight } from '../rules/merge/instantEnds';
import { isMissionCompletedOrCancelled } from '../rules/status';
import { type MissionId, type MissionResult, MissionStatus, MissionType } from '../types';
import { getMissionById, getMissionList } from './list';

export const getMissionResultList = (state: RootState) => getMissionResultsState(state).missionResults;

export const getMissionResultIndex = createSelector([getMissionResultList], indexById);
export const getMissionResultById = (state: RootState, missionId?: MissionId | null) =>
  getMissionResultIndex(state).get(missionId);

const getMovedIds = createSelector(
  [getMissionResultList],
  (results) =>
    new Map<MissionId, MissionId>(
      results.flatMap(({ id, unsavedMissionId }) =>
        unsavedMissionId && isServerId(id) ? [[unsavedMissionId, id]] : [],
      ),
    ),
);
/** Returns the mission's number if it has one by now. Routes, alerts and waiting sagas may still hold its text id. */
export const getPresentMissionId = <Id extends MissionId | null | undefined>(state: RootState, missionId: Id) =>
  (typeof missionId === 'string' && getMovedIds(state).get(missionId)) || missionId;
/** Like `getPresentMissionId`, for a saga's `select`, which does not keep a generic type. */
export const getPresentId = (state: RootState, missionId: MissionId) =>
  getPresentMissionId(state, missionId) ?? missionId;

/**
 * Whether a mission's files and flight logs have to wait, because its record may hold another crew's flight: the crew
 * has to decide about a backup, or the server lacks the flight of an instant mission.
 */
export const getMustFilesWait = (state: RootState, missionId?: MissionId | null): boolean => {
  const result = getMissionResultById(state, missionId);
  if (!result || result.forBackup) return Boolean(result);
  const mission = getMissionById(state, missionId);
  return Boolean(result.dirty && mission && !hasInstantFlight(mission, result));
};

export const getLocalNoticeAcknowledgementList = (state: RootState, missionId?: MissionId | null) =>
  getMissionResultById(state, missionId)?.noticeAcknowledgementList ?? EMPTY_LIST;
export { getLocalNoticeAcknowledgementList as getNoticeAcknowledgementListByMissionId };

// ---- what the sync looks for

const resultsThat = (isMeant: (result: MissionResult) => unknown) =>
  createSelector([getMissionResultList], (results) => results.filter(isMeant), KEEP_EQUAL);

/** The planned and instant missions whose flight timer runs on this device. */
export const getResultsInTheAir = createSelector(
  [getMissionResultList, (state: RootState) => getMissionResultsState(state).instantMissionResult?.id],
  (results, instantId) =>
    results.filter((result) => isTimerRunning(result) || (result.id === instantId && isInstantTimerRunning(result))),
  KEEP_EQUAL,
);

export const getMissionResultListWithServerId = resultsThat(({ id }) => isServerId(id));
export const getMissionResultListWithOfflineCandidate = resultsThat(
  ({ offlineCandidateDetails }) => Object.keys(offlineCandidateDetails ?? {}).length > 0,
);

export const getDirtyMissions = resultsThat(({ dirty }) => dirty);
export const getDirtyServerMissions = resultsThat(({ dirty, id }) => dirty && isServerId(id));
export const getDirtyDoneMissionResults = resultsThat(
  ({ dirty, status, id }) => dirty && isMissionCompletedOrCancelled(status) && isServerId(id),
);
export const getDirtyUnsavedMissionResults = resultsThat(
  ({ dirty, status, id, unsavedMissionId }) =>
    dirty && isMissionCompletedOrCancelled(status) && !isServerId(id) && unsavedMissionId,
);
export const getDirtyInstantMissions = createSelector(
  [getMissionList, getMissionResultIndex],
  (missions, results) =>
    missions.flatMap(({ id, type }) => {
      const result = type === MissionType.INSTANT_MISSION ? results.get(id) : undefined;
      return result?.dirty ? [result] : [];
    }),
  KEEP_EQUAL,
);

export const getHasDirtyMissions = (state: RootState): boolean => getDirtyMissions(state).length > 0;
export const getMissionResultsStillSyncing = (state: RootState): boolean =>
  getDirtyMissions(state).some(({ syncing }) => syncing);
export const getMissionResultsLastSyncDateTime = (state: RootState) => getMissionResultsState(state).lastSyncDateTime;

// ---- the mission on the screen

export const getMissionViewMode = (state: RootState) => getMissionResultsState(state).missionViewMode;
/** True when the open mission is not available. */
export const getCurrentMissionInList = (state: RootState) => getMissionResultsState(state).isCurrentMissionNotInList;

// ---- failures, copies and backups

export const getMissionResultsErrors = (state: RootState) => getMissionResultsState(state).missionErrors;
export const getHasMissingMission = (state: RootState) => getMissionResultsState(state).hasMissingMission;
export const getTemporaryMissionFromMissionResults = (state: RootState) =>
  getMissionResultsState(state).temporaryMission;

export const getBackUpError = (state: RootState) => getMissionResultsState(state).backupError;
export const getBackupIsFlying = (state: RootState) => getMissionResultsState(state).backupIsFlying;

export const getClonedMissions = (state: RootState) => getMissionResultsState(state).clonedMissionResults;
export const getClonedMissionByMissionId = (state: RootState, missionId?: MissionId | null) =>
  getClonedMissions(state).find(({ clonedFromMissionId }) => clonedFromMissionId === missionId);

export const getInstantMissionResult = (state: RootState) => getMissionResultsState(state).instantMissionResult;
export const getIsRunningInstantMission = (state: RootState, missionId: number) =>
  getInstantMissionResult(state)?.id === missionId;

/**
 * The mission as the crew sees it. After a failed completion the working copy says COMPLETED, so that a sync repeats
 * it, but the crew still sees the running instant mission.
 */
export const getStandingResult = (state: RootState, missionId: MissionId | null): MissionResult | undefined => {
  const stored = getMissionResultById(state, missionId);
  const running = getInstantMissionResult(state);
  return stored?.status === MissionStatus.COMPLETED && running?.id === stored.id ? running : stored;
};
