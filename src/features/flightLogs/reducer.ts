import { createReducer } from '@reduxjs/toolkit';
import { isEqual, remove } from 'es-toolkit';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { moveFlightFiles, uploadMissionDone } from '@/features/missions/actions/sync';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from './actions';
import { findFlightOf } from './rules/owners';
import { type FlightLoggingState, initialFlightLoggingState } from './types';

const { REQUIRES_UPLOADING, UPLOADING, SYNCED } = StoredAttachmentStatus;

const setStatus =
  (status: StoredAttachmentStatus) =>
  (state: FlightLoggingState, { payload }: { payload: { uri: string } }) => {
    for (const log of state.flightLogList) if (log.path === payload.uri) log.status = status;
  };

export const flightLoggingReducer = createReducer(initialFlightLoggingState, (on) =>
  on
    .addCase(actions.updateNoticeVisibilityFlag, (state, { payload }) => {
      state.isNoticeVisible = payload.value;
    })
    .addCase(actions.setupFlightLoggingTask, (state) => {
      state.isLoggingDevice = true;
      state.loggingTaskStartTime = nowToTheSecond();
    })
    .addCase(actions.stopFlightLogging, (state) => {
      state.isLoggingDevice = false;
    })

    .addCase(actions.storeFlightLog, ({ flightLogList }, { payload: { flightLog } }) => {
      remove(flightLogList, (log) => log.flightLogUnsavedId === flightLog.flightLogUnsavedId);
      flightLogList.push(flightLog);
    })
    .addCase(actions.forgetFlightLog, ({ flightLogList }, { payload }) => {
      remove(flightLogList, ({ id }) => id === payload.id);
    })
    .addCase(actions.flightLogUploadStarted, setStatus(UPLOADING))
    .addCase(actions.flightLogUploadSuccess, setStatus(SYNCED))
    .addCase(actions.flightLogUploadFailed, setStatus(REQUIRES_UPLOADING))
    .addCase(actions.updateFlightLog, ({ flightLogList }, { payload: { id, fileName, originalPath, status } }) => {
      // Only change logs of the same organisation: another one may not have the file yet.
      const organisationId = flightLogList.find((log) => log.id === id)?.organisationId;
      for (const log of flightLogList) {
        const isSameFile = log.id === id || log.originalPath === originalPath || log.fileName === fileName;
        if (isSameFile && log.organisationId === (organisationId ?? log.organisationId)) log.status = status;
      }
    })
    .addCase(actions.updateFlightLogMessage, (state, { payload }) => {
      state.message = payload.message;
    })
    .addCase(actions.updateIsSearchingForLogs, (state, { payload }) => {
      state.isSearchingForLogs = payload.isSearchingForLogs;
    })
    .addCase(actions.updateDeviceFlightLogSummary, (state, { payload: { summary } }) => {
      // Every step of a mission reports a summary, which is often the same as before.
      if (!isEqual(state.deviceFlightLogSummary, summary)) state.deviceFlightLogSummary = summary;
    })

    .addCase(actions.storeCurrentOrgFlightLogs, (state, { payload }) => {
      state.bulkFlightLogList = payload.bulkFlightLogList;
    })
    .addCase(actions.updateHistoricalFlightStatus, (state, { payload }) => {
      state.bulkFlightLogList ??= {};
      state.bulkFlightLogList.historicalFlightsStatus = payload.status;
    })
    .addCase(actions.startUploadBulkFlightLogs, (state, { payload: { isUploading } }) => {
      state.isUploadingBulkFlightLogs = isUploading;
      if (isUploading) state.isBulkFlightUploadSuccess = true;
    })
    .addCase(actions.setUploadBulkFlightLogsFailed, (state) => {
      state.isUploadingBulkFlightLogs = false;
      state.isBulkFlightUploadSuccess = false;
    })
    .addCase(actions.updateUploadingProgress, ({ bulkFlightLogList: list }) => {
      if (list) list.progress = (list.progress ?? 0) + 1;
    })

    .addCase(uploadMissionDone, ({ flightLogList }, { payload: { displayableMission: mission } }) => {
      for (const log of flightLogList)
        if (log.missionId === mission.id) log.sortieId = findFlightOf(log, mission.sorties)?.id ?? log.sortieId;
    })
    .addCase(moveFlightFiles, ({ flightLogList }, { payload: { missionId, from, to } }) => {
      for (const log of flightLogList)
        if (log.missionId === missionId && log.sortieId && [from.id, from.unsavedId].includes(log.sortieId))
          log.sortieId = to.id ?? to.unsavedId ?? null;
    })
    .addCase(updatePostedOfflineMissionCandidate, ({ flightLogList }, { payload: move }) => {
      for (const log of flightLogList)
        if (log.missionId === move.unsavedMissionId) log.missionId = move.postedOfflineMission.id;
    })
    .addCase(actions.updateFlightLogOnBackup, ({ flightLogList }, { payload: { id, originalMissionId, flights } }) => {
      for (const log of flightLogList) {
        if (log.missionId !== originalMissionId || !isUnsentFile(log)) continue;
        log.missionId = id;
        log.sortieId = findFlightOf(log, flights)?.unsavedId ?? log.sortieId;
      }
    })
    .addCase(logoutUser, () => initialFlightLoggingState)
    .addCase(userChanged, () => initialFlightLoggingState)
    .addMatcher(isMissionDeletion, ({ flightLogList }, { payload }) => {
      for (const log of flightLogList) {
        if (log.missionId !== toDeletedId(payload)) continue;
        delete log.missionId;
        log.sortieId = null;
      }
    }),
);
