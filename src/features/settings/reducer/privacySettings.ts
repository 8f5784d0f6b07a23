import { createReducer } from '@reduxjs/toolkit';
import { initialPrivacySettingsState } from '../types';

export const privacySettingsReducer = createReducer(initialPrivacySettingsState, () => {});
