import { call, put, select } from 'typed-redux-saga';
import { fetchMissionDiscussions } from '@/api/missions';
import { logException } from '@/core/logging';
import { storeRemoteMissionDiscussions } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { messagesToSendAgain } from '@/features/missions/rules/merge/messages';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionDiscussion, MissionId } from '@/features/missions/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { runOnce } from '@/store/sagas/runOnce';
import { doUploadSingleMessage } from './doUploadSingleMessage';

/** The messages that can be sent again; with `among` only those of the given ones. */
function* getWaiting(missionId: number, among?: MissionDiscussion[]) {
  const waiting = messagesToSendAgain((yield* select(getMissionResultById, missionId))?.discussions);
  return among ? waiting.filter(({ issuedAt }) => among.some((message) => message.issuedAt === issuedAt)) : waiting;
}

function* sendAgain(missionId: number) {
  const failed = yield* call(getWaiting, missionId);
  if (failed.length === 0) return true;
  try {
    const list = yield* callPlatform((headers) => fetchMissionDiscussions(missionId, headers));
    yield* put(storeRemoteMissionDiscussions(missionId, list));
    // Only messages that had failed before the list was fetched are sent again. One that has failed since may have
    // arrived, although the list lacks it.
    for (const message of yield* call(getWaiting, missionId, failed))
      if ((yield* call(getWaiting, missionId, [message])).length > 0)
        yield* call(doUploadSingleMessage, missionId, message);
    return true;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:syncCurrentMissionPendingDiscussions');
    yield* call(handleErrorCode, failure);
    return false;
  }
}

/**
 * Sends the mission's messages that have not gone through. Only the server's list shows which of them have arrived
 * after all, so it is fetched first. Returns false if that fails. Never throws.
 */
export function* syncCurrentMissionPendingDiscussions(missionId: MissionId) {
  if (!isServerId(missionId)) return true;
  return yield* runOnce<boolean>(
    `messages ${missionId}`,
    () => sendAgain(missionId),
    function* () {
      return (yield* call(getWaiting, missionId)).length > 0;
    },
  );
}
