import { createReducer } from '@reduxjs/toolkit';
import { INITIAL_MISSION_NOTAMS_STATE } from './types';

/** Never stored, and no logout clears it. */
export const missionNotamsReducer = createReducer(INITIAL_MISSION_NOTAMS_STATE, () => {});
