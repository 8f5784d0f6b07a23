import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { MissionNotam, NotamChange, NotamFailure, NotamId } from './types';

export const changeMissionNotam = createAction(
  'mission_notams/change_mission_notam',
  (missionId: number, change: NotamChange, notam: NotamId) => ({ payload: { missionId, change, notam } }),
);

export const notamChangeSucceeded = createAction(
  'mission_notams/notam_change_succeeded',
  (missionId: number, notam: NotamId) => ({ payload: { missionId, notam } }),
);

export const notamChangeFailed = createAction(
  'mission_notams/notam_change_failed',
  (missionId: number, change: NotamChange, notam: NotamId, failure: NotamFailure, detail?: string) => ({
    payload: { missionId, change, notam, failure, detail },
  }),
);

export const notamRowSettled = createAction(
  'mission_notams/notam_row_settled',
  (missionId: number, notam: NotamId) => ({ payload: { missionId, notam } }),
);

export const replaceMissionNotams = createAction(
  'mission_notams/replace_mission_notams',
  (missionId: number, notams: MissionNotam[]) => ({ payload: { missionId, notams } }),
);

export const missionUpdateStarted = createAction('mission_notams/mission_update_started', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const missionUpdateFinished = createAction('mission_notams/mission_update_finished', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const MissionNotamsActions = {
  CHANGE_MISSION_NOTAM: changeMissionNotam.type,
  NOTAM_CHANGE_SUCCEEDED: notamChangeSucceeded.type,
  NOTAM_CHANGE_FAILED: notamChangeFailed.type,
  NOTAM_ROW_SETTLED: notamRowSettled.type,
  REPLACE_MISSION_NOTAMS: replaceMissionNotams.type,
  MISSION_UPDATE_STARTED: missionUpdateStarted.type,
  MISSION_UPDATE_FINISHED: missionUpdateFinished.type,
} as const;
