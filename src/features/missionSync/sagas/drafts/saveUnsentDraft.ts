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

/** In the draft's turn. The edits go over what the office has made of it meanwhile; an end of the planning stops them. */
export function* saveUnsentDraft(missionId: MissionId) {
  if (!(yield* select(getIsUnsentDraft, missionId))) return undefined;
  if (isServerId(missionId)) {
    yield* call(doMergeMission, yield* call(fetchMissionById, missionId), undefined, true);
    if (!(yield* select(getIsUnsentDraft, missionId))) return undefined;
  }
  return yield* call(doSaveDraftToServer, missionId, { isSync: true });
}
