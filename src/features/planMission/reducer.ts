import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialPlanMissionState } from './types';

export const planMissionReducer = createReducer(initialPlanMissionState, (on) =>
  on.addCase(logoutUser, () => initialPlanMissionState),
);
