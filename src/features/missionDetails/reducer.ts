import { createReducer } from '@reduxjs/toolkit';
import { isServerRegisteredId } from '@/core/ids';
import { NFCFound, NFCSupported, verifyNFC } from '@/features/device/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import {
  startDummyFlightLogging,
  stopDummyFlightLogging,
  updateDummyFlightLogging,
} from '@/features/missions/actions/run';
import * as actions from './actions/screen';
import { initialMissionDetailsState } from './types';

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
      // A fetch that starts keeps the code of the last one until it ends.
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
        ...(isServerRegisteredId(missionId) ? { missionId } : { unsavedMissionId: missionId }),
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

    .addCase(logoutUser, () => initialMissionDetailsState)
    .addCase(userChanged, () => initialMissionDetailsState),
);
