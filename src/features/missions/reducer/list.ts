import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../../login/actions';
import { initialMissionListState } from '../types';

export const missionListReducer = createReducer(initialMissionListState, (on) =>
  on.addCase(logoutUser, () => initialMissionListState),
);
