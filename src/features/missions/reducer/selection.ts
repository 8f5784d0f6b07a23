import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../../login/actions';
import { initialMissionSelectionState } from '../types';

export const missionSelectionReducer = createReducer(initialMissionSelectionState, (on) =>
  on.addCase(logoutUser, () => initialMissionSelectionState),
);
