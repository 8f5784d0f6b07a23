import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialInstantMissionState } from './types';

export const instantMissionReducer = createReducer(initialInstantMissionState, (on) =>
  on.addCase(logoutUser, () => initialInstantMissionState),
);
