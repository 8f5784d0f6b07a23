import { uniq } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startOfflineModeSyncingStatus, stopOfflineModeSyncingStatus } from '@/features/asyncState/actions';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultListWithOfflineCandidate } from '@/features/missions/selectors/results';
import { getOfflineMissionPlanningDetailsList } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { doPostNewOfflineMission } from './doPostNewOfflineMission';

/** Missions of all organisations: another one may be selected when the connection returns. */
const getPendingIds = (state: RootState) =>
  uniq([
    ...getOfflineMissionPlanningDetailsList(state).flatMap(({ offlineMissionCandidates }) =>
      offlineMissionCandidates.map(({ missionId }) => missionId),
    ),
    ...getMissionResultListWithOfflineCandidate(state).map(({ id }) => id),
  ]).filter((id) => !isServerId(id));

/** Creates the missions that were planned offline. The crew's work on them is posted later, as for any mission. */
export function* doSyncOfflineMissions() {
  yield* put(startOfflineModeSyncingStatus());
  try {
    for (const id of yield* select(getPendingIds)) yield* call(doPostNewOfflineMission, id);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doSyncOfflineMissions');
  } finally {
    yield* put(stopOfflineModeSyncingStatus());
  }
}
