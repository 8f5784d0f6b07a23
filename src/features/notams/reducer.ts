import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import * as actions from './actions';
import { notamRowKey } from './rules/identity';
import { INITIAL_MISSION_NOTAMS_STATE } from './types';

/** This state is never written to the device's storage. */
export const missionNotamsReducer = createReducer(INITIAL_MISSION_NOTAMS_STATE, (on) =>
  on
    .addCase(actions.changeMissionNotam, ({ rows }, { payload: { missionId, change, notam } }) => {
      rows[notamRowKey(missionId, notam)] = { change, status: 'busy' };
    })
    .addCase(actions.notamChangeSucceeded, ({ rows }, { payload: { missionId, notam } }) => {
      const key = notamRowKey(missionId, notam);
      rows[key] = { ...rows[key], status: 'settling' };
    })
    .addCase(actions.notamRowSettled, ({ rows }, { payload: { missionId, notam } }) => {
      const key = notamRowKey(missionId, notam);
      if (rows[key]?.status === 'settling') delete rows[key];
    })
    .addCase(actions.notamChangeFailed, ({ rows }, { payload: { missionId, change, notam, failure, detail } }) => {
      rows[notamRowKey(missionId, notam)] = { change, status: 'failed', failure, detail };
    })
    .addCase(actions.missionUpdateStarted, ({ missionUpdatesInFlight: counts }, { payload: { missionId } }) => {
      counts[missionId] = (counts[missionId] ?? 0) + 1;
    })
    .addCase(actions.missionUpdateFinished, ({ missionUpdatesInFlight: counts }, { payload: { missionId } }) => {
      const left = (counts[missionId] ?? 1) - 1;
      if (left > 0) counts[missionId] = left;
      else delete counts[missionId];
    })
    .addCase(logoutUser, () => INITIAL_MISSION_NOTAMS_STATE)
    .addCase(userChanged, () => INITIAL_MISSION_NOTAMS_STATE),
);
