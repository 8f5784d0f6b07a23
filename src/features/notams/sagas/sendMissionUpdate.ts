import { call, put, select } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { updateMissionPlanning } from '@/api/missionPlanning';
import { getMissionById } from '@/features/missions/selectors/list';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { missionUpdateFinished, missionUpdateStarted } from '../actions';
import { toNotamIds } from '../rules/toNotamIds';
import { waitForMissionNotamChanges } from './waits';

/** Sends a planning update, always with the mission's current NOTAMs, because the server replaces them. */
export function* sendMissionUpdate(
  missionId: number,
  command: DraftMissionUpdateCommand['updatingMissionCommand'],
  headers: RequestHeaders,
) {
  // Marked as started only after this wait. Otherwise the update and the NOTAM changes would wait for each other.
  yield* call(waitForMissionNotamChanges, missionId);
  yield* put(missionUpdateStarted(missionId));
  try {
    const listed = yield* select(getMissionById, missionId);
    const body = listed ? { ...command, notams: toNotamIds(listed.notams) } : command;
    return yield* call(updateMissionPlanning, missionId, body, headers);
  } finally {
    yield* put(missionUpdateFinished(missionId));
  }
}
