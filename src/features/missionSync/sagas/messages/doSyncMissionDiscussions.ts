import { call, put } from 'typed-redux-saga';
import { fetchMissionDiscussions } from '@/api/missions';
import { logException } from '@/core/logging';
import {
  startMissionResultsIsMissionDiscussionsSyncing,
  stopMissionResultsIsMissionDiscussionsSyncing,
} from '@/features/asyncState/actions';
import { storeRemoteMissionDiscussions, type syncMissionDiscussions } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { syncCurrentMissionPendingDiscussions } from './syncCurrentMissionPendingDiscussions';

export function* doSyncMissionDiscussions({ payload: { missionId } }: ReturnType<typeof syncMissionDiscussions>) {
  if (!isServerId(missionId)) return;
  yield* put(startMissionResultsIsMissionDiscussionsSyncing());
  try {
    if (!(yield* call(syncCurrentMissionPendingDiscussions, missionId))) return;
    const list = yield* callPlatform((headers) => fetchMissionDiscussions(missionId, headers));
    yield* put(storeRemoteMissionDiscussions(missionId, list));
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doSyncMissionDiscussions');
    yield* call(handleErrorCode, failure);
  } finally {
    yield* put(stopMissionResultsIsMissionDiscussionsSyncing());
  }
}
