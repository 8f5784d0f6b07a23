import { createReducer } from '@reduxjs/toolkit';
import { updateIsAutoSync } from '../actions';
import { initialSystemSettingsState } from '../types';

/** The choice holds for whoever signs in next. */
export const systemSettingsReducer = createReducer(initialSystemSettingsState, (on) =>
  on.addCase(updateIsAutoSync, (state, { payload }) => {
    state.isAutoSync = payload.value;
  }),
);
