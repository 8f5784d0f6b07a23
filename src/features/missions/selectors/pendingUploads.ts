import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import { getHasSendableAttachments } from '@/features/attachments/selectors';
import { getFlightLogsRequireUploading } from '@/features/flightLogs/selectors';
import { getPendingInFieldMaintenanceActivities } from '@/features/maintenance/selectors';
import { getHasUnpostedOfflineMission, getPostedOfflineMissionCandidates } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { isServerId } from '../rules/ids';
import { hasWaitingClaim } from '../rules/primaryDevice';
import { hasMissionEnded, mapMissionStatusToNumber } from '../rules/status';
import { MissionMessageType, MissionStatus, MissionType } from '../types';
import { getMissionList } from './list';
import {
  getDirtyMissions,
  getMissionResultById,
  getMissionResultIndex,
  getMissionResultList,
  getMissionResultListWithOfflineCandidate,
} from './results';

const hasDraft = (state: RootState) =>
  getDirtyMissions(state).some(
    ({ status, id, draftDetails, submittedElsewhere }) =>
      status === MissionStatus.DRAFT && (isServerId(id) || draftDetails) && !submittedElsewhere,
  );

const hasOfflineMission = (state: RootState) =>
  getHasUnpostedOfflineMission(state) ||
  getPostedOfflineMissionCandidates(state).some(({ missionId }) => getMissionResultById(state, missionId)) ||
  getMissionResultListWithOfflineCandidate(state).some(({ id }) => isServerId(id));

const hasFlownMission = (state: RootState) =>
  getMissionResultList(state).some(
    (result) =>
      (result.dirty || hasWaitingClaim(result)) &&
      result.status !== MissionStatus.DRAFT &&
      !result.forBackup &&
      isServerId(result.id),
  );

/**
 * The instant missions that were made on this device and that the server does not know yet. The working copy must have
 * come at least as far as the list record.
 */
export const getUnpostedInstantMissions = createSelector(
  [getMissionList, getMissionResultIndex],
  (missions, results) =>
    missions.filter(({ id, type, status }) => {
      if (type !== MissionType.INSTANT_MISSION || isServerId(id) || hasMissionEnded(status)) return false;
      const local = results.get(id)?.status;
      return local && mapMissionStatusToNumber(local) >= mapMissionStatusToNumber(status);
    }),
  KEEP_EQUAL,
);

const hasMessage = (state: RootState) =>
  getMissionResultList(state).some(
    ({ id, discussions }) =>
      isServerId(id) && discussions?.some(({ status }) => status === MissionMessageType.REQUIRES_UPLOADING),
  );

/**
 * Whether a sync has something to send. What a logout would lose is another question, which `getUnsyncedData` answers.
 */
export const getHasPendingUploads = (state: RootState): boolean =>
  hasDraft(state) ||
  hasOfflineMission(state) ||
  hasFlownMission(state) ||
  getHasSendableAttachments(state) ||
  getPendingInFieldMaintenanceActivities(state).length > 0 ||
  getUnpostedInstantMissions(state).length > 0 ||
  getFlightLogsRequireUploading(state).length > 0 ||
  hasMessage(state);
