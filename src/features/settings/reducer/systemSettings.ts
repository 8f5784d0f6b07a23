import { createReducer } from '@reduxjs/toolkit';
import { updateIsAutoSync } from '../actions';
import { initialSystemSettingsState } from '../types';

/** Not reset on a logout: the setting also applies to the next user. */
export const systemSettingsReducer = createReducer(initialSystemSettingsState, (on) =>
  on.addCase(updateIsAutoSync, (state, { payload }) => {
    state.isAutoSync = payload.value;
  }),
);
