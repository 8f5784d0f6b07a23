import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialInstantMissionState } from './types';

export const instantMissionReducer = createReducer(initialInstantMissionState, (on) =>
  on.addCase(logoutUser, () => initialInstantMissionState).addCase(userChanged, () => initialInstantMissionState),
);
