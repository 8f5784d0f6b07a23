import { call, select } from 'typed-redux-saga';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { takeServerCopy } from '../merge/takeServerCopy';
import { doSaveDraftToServer } from './doSaveDraftToServer';

export const getIsToBeSent = (state: RootState, missionId: MissionId) => {
  const result = getMissionResultById(state, missionId);
  const isUnsentDraft = result?.dirty && result.status === MissionStatus.DRAFT && result.draftDetails;
  return Boolean(isUnsentDraft && !result.submittedElsewhere);
};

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
