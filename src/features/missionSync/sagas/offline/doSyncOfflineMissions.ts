import { uniq } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startOfflineModeSyncingStatus, stopOfflineModeSyncingStatus } from '@/features/asyncState/actions';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById, getMissionResultListWithOfflineCandidate } from '@/features/missions/selectors/results';
import {
  getPendingOfflineMissionCandidates,
  getPostedOfflineMissionCandidates,
} from '@/features/offlineMode/selectors';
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

const getPostedIds = (state: RootState) =>
  uniq([
    ...getPostedOfflineMissionCandidates(state).map(({ missionId }) => missionId),
    ...getMissionResultListWithOfflineCandidate(state).map(({ id }) => id),
  ]).filter((id) => isServerId(id) && getMissionResultById(state, id));

/** Creates the missions that were planned offline, and queues what the crew has recorded on them. */
export function* doSyncOfflineMissions() {
  yield* put(startOfflineModeSyncingStatus());
  try {
    for (const id of yield* select(getPendingIds)) yield* call(doPostNewOfflineMission, id);
    for (const id of yield* select(getPostedIds)) yield* put(postMissionData(id, true));
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doSyncOfflineMissions');
  } finally {
    yield* put(stopOfflineModeSyncingStatus());
  }
}
