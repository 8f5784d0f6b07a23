import { call, select } from 'typed-redux-saga';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';
import { doSaveDraftToServer } from './doSaveDraftToServer';

export const getIsToBeSent = (state: RootState, missionId: MissionId) => {
  const result = getMissionResultById(state, missionId);
  const isUnsentDraft = result?.dirty && result.status === MissionStatus.DRAFT && result.draftDetails;
  return Boolean(isUnsentDraft && !result.submittedElsewhere);
};

/** Fetches and merges the server's copy, so that the crew's edits do not overwrite what the office has changed. */
export function* takeServerCopy(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  yield* call(doMergeMission, mission, undefined, true);
  return mission;
}

/**
 * Sends a draft's edits. To be called within `inTurn`. If others have ended the planning, nothing is sent. If they
 * have submitted the draft, the edits wait until the user saves them again.
 */
export function* saveUnsentDraft(missionId: MissionId) {
  if (!(yield* select(getIsToBeSent, missionId))) return undefined;
  if (isServerId(missionId)) {
    yield* call(takeServerCopy, missionId);
    if (!(yield* select(getIsToBeSent, missionId))) return undefined;
  }
  return yield* call(doSaveDraftToServer, missionId, { isSync: true });
}
