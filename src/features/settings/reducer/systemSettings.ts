import { createReducer } from '@reduxjs/toolkit';
import { initialSystemSettingsState } from '../types';

export const systemSettingsReducer = createReducer(initialSystemSettingsState, () => {});
