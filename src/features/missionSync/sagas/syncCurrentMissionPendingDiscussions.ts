import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '../../../api/headers';
import { fetchMissionDiscussions } from '../../../api/missions';
import { logException } from '../../../core/logging';
import { callServer } from '../../../store/sagas/callServer';
import { handleErrorCode } from '../../../store/sagas/handleErrorCode';
import { runOnce } from '../../../store/sagas/runOnce';
import { storeRemoteMissionDiscussions } from '../../missions/actions/sync';
import { isServerId } from '../../missions/rules/ids';
import { messagesToSendAgain } from '../../missions/rules/messages';
import { getMissionResultById } from '../../missions/selectors/results';
import type { MissionId } from '../../missions/types';
import { doUploadSingleMessage } from './doUploadSingleMessage';

function* getWaiting(missionId: number) {
  return messagesToSendAgain((yield* select(getMissionResultById, missionId))?.discussions);
}

function* sendAgain(missionId: number) {
  const failed = (yield* call(getWaiting, missionId)).map(({ issuedAt }) => issuedAt);
  if (failed.length === 0) return true;
  try {
    const headers = yield* call(getRequestHeaders);
    const list = yield* callServer(() => fetchMissionDiscussions(missionId, headers));
    yield* put(storeRemoteMissionDiscussions(missionId, list));
    // A message that failed after the list was asked for needs a newer list.
    for (const issuedAt of failed) {
      const message = (yield* call(getWaiting, missionId)).find((waiting) => waiting.issuedAt === issuedAt);
      if (message) yield* call(doUploadSingleMessage, missionId, message);
    }
    return true;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:syncCurrentMissionPendingDiscussions');
    yield* call(handleErrorCode, failure);
    return false;
  }
}

/**
 * Sends the mission's messages that have not gone through. Only the server's list tells which have arrived all the same,
 * so it is asked for first; false when it could not be had. Never fails.
 */
export function* syncCurrentMissionPendingDiscussions(missionId: MissionId) {
  if (!isServerId(missionId)) return true;
  return yield* runOnce<boolean>(`messages ${missionId}`, () => sendAgain(missionId));
}
