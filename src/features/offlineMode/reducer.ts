import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialOfflineModeState } from './types';

export const offlineModeReducer = createReducer(initialOfflineModeState, (on) =>
  on.addCase(logoutUser, () => initialOfflineModeState),
);
