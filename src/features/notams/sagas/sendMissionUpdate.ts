import { call, put, select } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { updateMissionPlanning } from '@/api/missionPlanning';
import { getMissionById } from '@/features/missions/selectors/list';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { missionUpdateFinished, missionUpdateStarted } from '../actions';
import { toNotamIds } from '../rules/toNotamIds';
import { waitForMissionNotamChanges } from './waits';

/** Every planning update takes the mission's NOTAMs of the moment with it. */
export function* sendMissionUpdate(
  missionId: number,
  command: DraftMissionUpdateCommand['updatingMissionCommand'],
  headers: RequestHeaders,
) {
  // It counts as in flight only after its wait, or the changes that it waits for would wait for it.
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
