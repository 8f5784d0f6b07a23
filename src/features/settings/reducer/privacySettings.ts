import { createReducer } from '@reduxjs/toolkit';
import { updateAllowPerformanceData, updateAllowProductData } from '../actions';
import { initialPrivacySettingsState } from '../types';

/** Not reset on a logout, as these settings belong to the device. */
export const privacySettingsReducer = createReducer(initialPrivacySettingsState, (on) =>
  on
    .addCase(updateAllowPerformanceData, (state, { payload }) => {
      state.allowPerformanceData = payload.value;
    })
    .addCase(updateAllowProductData, (state, { payload }) => {
      state.allowProductData = payload.value;
    }),
);
