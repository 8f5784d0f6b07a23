import { createReducer } from '@reduxjs/toolkit';
import { isServerRegisteredId } from '@/core/ids';
import { NFCFound, NFCSupported, verifyNFC } from '@/features/device/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import {
  startDummyFlightLogging,
  stopDummyFlightLogging,
  updateDummyFlightLogging,
} from '@/features/missions/actions/run';
import { followMove } from '@/features/missions/rules/moves';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from './actions/screen';
import { initialMissionDetailsState } from './types';

const toMissionFields = (missionId: MissionId) =>
  isServerRegisteredId(missionId) ? { missionId } : { unsavedMissionId: missionId };

export const missionDetailsReducer = createReducer(initialMissionDetailsState, (on) =>
  on
    .addCase(NFCSupported, (state, { payload }) => {
      state.NFCProps.NFCSupportedStatus = payload.NFCSupportedStatus;
    })
    .addCase(NFCFound, (state, { payload }) => {
      state.NFCProps.NFCTagId = payload.NFCTagId;
    })
    .addCase(verifyNFC, (state, { payload }) => {
      state.NFCProps.NFCStatus = payload.NFCStatus;
    })

    .addCase(actions.toggleEditSortieDurationScreen, (state, { payload }) => {
      const { durationScreenVisable, currentDuration = 0 } = payload;
      const seconds = Math.max(currentDuration, 0);
      state.updateDuration = {
        visible: durationScreenVisable,
        currentDuration: currentDuration || state.updateDuration.currentDuration,
        mins: String(Math.floor(seconds / 60)),
        secs: String(seconds % 60),
      };
    })
    .addCase(actions.toggleEditSortieDurationExpandable, (state, { payload }) => {
      state.missionDetailsExpandable.expandableCollapsed = payload.durationExpandableCollapsed;
    })
    .addCase(actions.toggleEditDurationModal, (state) => {
      state.editDurationModalVisible = !state.editDurationModalVisible;
    })
    .addCase(actions.toggleModal, (state) => {
      state.modalVisible = !state.modalVisible;
    })
    .addCase(actions.updateAuthorities, (state, { payload }) => {
      state.authorities = payload.authorityList;
    })
    .addCase(actions.updateBatterySearchVisibility, (state, { payload }) => {
      state.isBatterySearchVisible = payload.isBatterySearchVisible;
    })
    .addCase(actions.updateMissionNotamsLoadingStatus, (state, { payload }) => {
      // When a new fetch starts, the last error code is kept until that fetch has ended.
      if (payload.errorCode || !payload.status) state.notamsErrorCode = payload.errorCode;
    })
    .addCase(actions.updateMissionStepsAnalytics, (state, { payload }) => {
      state.missionStepsAnalytics = payload;
    })
    .addCase(actions.updateServiceabilityInputText, (state, { payload }) => {
      state.inputText = payload.inputText;
    })

    .addCase(startDummyFlightLogging, (state, { payload: { missionId, sortieId, dummyLogfileName } }) => {
      state.dummyFlightLogging = {
        ...toMissionFields(missionId),
        ...(isServerRegisteredId(sortieId) ? { sortieId } : { unsavedSortieId: sortieId }),
        dummyLogfileName,
        count: 0,
      };
    })
    .addCase(updateDummyFlightLogging, ({ dummyFlightLogging }) => {
      if (dummyFlightLogging) dummyFlightLogging.count += 1;
    })
    .addCase(stopDummyFlightLogging, (state) => {
      delete state.dummyFlightLogging;
    })

    .addCase(updatePostedOfflineMissionCandidate, (state, { payload: move }) => {
      const { missionStepsAnalytics: analytics, dummyFlightLogging: logging } = state;
      if (analytics) state.missionStepsAnalytics = followMove(analytics, move);
      if (logging?.unsavedMissionId !== move.unsavedMissionId) return;
      delete logging.unsavedMissionId;
      Object.assign(logging, toMissionFields(move.postedOfflineMission.id));
    })
    .addCase(logoutUser, () => initialMissionDetailsState)
    .addCase(userChanged, () => initialMissionDetailsState)
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      const { missionStepsAnalytics: analytics, dummyFlightLogging: logging } = state;
      const id = toDeletedId(payload);
      if (analytics?.missionId === id) delete state.missionStepsAnalytics;
      if ((logging?.missionId ?? logging?.unsavedMissionId) === id) delete state.dummyFlightLogging;
    }),
);
