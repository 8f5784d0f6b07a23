import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../../login/actions';
import { initialSettingsState } from '../types';

export const settingsReducer = createReducer(initialSettingsState, (on) =>
  on.addCase(logoutUser, () => initialSettingsState),
);
