import { createReducer } from '@reduxjs/toolkit';
import { updateAllowPerformanceData, updateAllowProductData } from '../actions';
import { initialPrivacySettingsState } from '../types';

/** The device's own: a logout changes nothing here. */
export const privacySettingsReducer = createReducer(initialPrivacySettingsState, (on) =>
  on
    .addCase(updateAllowPerformanceData, (state, { payload }) => {
      state.allowPerformanceData = payload.value;
    })
    .addCase(updateAllowProductData, (state, { payload }) => {
      state.allowProductData = payload.value;
    }),
);
