import { call, select } from 'typed-redux-saga';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';
import { doSaveDraftToServer } from './doSaveDraftToServer';

const getIsUnsentDraft = (state: RootState, missionId: MissionId) => {
  const result = getMissionResultById(state, missionId);
  return Boolean(result?.dirty && result.status === MissionStatus.DRAFT && result.draftDetails);
};

/** What the office has made of the mission meanwhile, before anything of the crew's goes over it. */
export function* takeServerCopy(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  yield* call(doMergeMission, mission, undefined, true);
  return mission;
}

/** In the draft's turn. An end of the planning stops the edits. */
export function* saveUnsentDraft(missionId: MissionId) {
  if (!(yield* select(getIsUnsentDraft, missionId))) return undefined;
  if (isServerId(missionId)) {
    yield* call(takeServerCopy, missionId);
    if (!(yield* select(getIsUnsentDraft, missionId))) return undefined;
  }
  return yield* call(doSaveDraftToServer, missionId, { isSync: true });
}
