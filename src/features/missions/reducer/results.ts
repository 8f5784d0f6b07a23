import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../../login/actions';
import { initialMissionResultsState } from '../types';

export const missionResultsReducer = createReducer(initialMissionResultsState, (on) =>
  on.addCase(logoutUser, () => initialMissionResultsState),
);
