import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import {
  updateOrvaneReleaseFileInfo,
  updateOrvaneReleaseInfo,
  updateOrvaneStatusResponse,
  updateUploadingStatus,
} from '../actions';
import { initialSettingsState } from '../types';

export const settingsReducer = createReducer(initialSettingsState, (on) =>
  on
    .addCase(updateUploadingStatus, (state, { payload }) => {
      state.status = payload.uploadingStatus;
    })
    .addCase(updateOrvaneReleaseInfo, (state, { payload }) => {
      state.releaseInfo = payload.releaseInfo;
    })
    .addCase(updateOrvaneReleaseFileInfo, (state, { payload: { message, error } }) => {
      state.message = message;
      state.error = error;
    })
    .addCase(updateOrvaneStatusResponse, (state, { payload }) => {
      state.statusResponse = payload.statusResponse;
    })
    .addCase(logoutUser, () => initialSettingsState),
);
