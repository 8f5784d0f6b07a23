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

/** What the office has made of the mission meanwhile, before anything of the crew's goes over it. */
export function* takeServerCopy(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  yield* call(doMergeMission, mission, undefined, true);
  return mission;
}

/** In the draft's turn. An end of the planning stops the edits; a submission elsewhere, until the user saves them again. */
export function* saveUnsentDraft(missionId: MissionId) {
  if (!(yield* select(getIsToBeSent, missionId))) return undefined;
  if (isServerId(missionId)) {
    yield* call(takeServerCopy, missionId);
    if (!(yield* select(getIsToBeSent, missionId))) return undefined;
  }
  return yield* call(doSaveDraftToServer, missionId, { isSync: true });
}
