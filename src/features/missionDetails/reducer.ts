import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialMissionDetailsState } from './types';

export const missionDetailsReducer = createReducer(initialMissionDetailsState, (on) =>
  on.addCase(logoutUser, () => initialMissionDetailsState),
);
