import { uniq } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startOfflineModeSyncingStatus, stopOfflineModeSyncingStatus } from '@/features/asyncState/actions';
import { isServerId } from '@/features/missions/rules/ids';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultListWithOfflineCandidate } from '@/features/missions/selectors/results';
import { getPendingOfflineMissionCandidates } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { doPostNewOfflineMission } from './doPostNewOfflineMission';

/** Of the selected organisation. */
const getPendingIds = (state: RootState) =>
  uniq([
    ...getPendingOfflineMissionCandidates(state).map(({ missionId }) => missionId),
    ...getMissionResultListWithOfflineCandidate(state)
      .filter(
        ({ id, offlineCandidateDetails: plan }) => !isServerId(id) && plan?.organisationId === getSelectedOrg(state),
      )
      .map(({ id }) => id),
  ]);

/** Creates the missions that were planned offline. What the crew has recorded on them goes the way of any other mission's. */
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
