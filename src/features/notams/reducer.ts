import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { INITIAL_MISSION_NOTAMS_STATE } from './types';

/** Never stored. */
export const missionNotamsReducer = createReducer(INITIAL_MISSION_NOTAMS_STATE, (on) =>
  on.addCase(logoutUser, () => INITIAL_MISSION_NOTAMS_STATE).addCase(userChanged, () => INITIAL_MISSION_NOTAMS_STATE),
);
