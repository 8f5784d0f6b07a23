import { call, put, select, takeEvery } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import {
  doPostNewOfflineMission,
  getPendingCandidate,
} from '@/features/missionSync/sagas/offline/doPostNewOfflineMission';
import { updateMissionResultOfflineCandidateDetails } from '@/features/missionSync/sagas/offline/updateMissionResultOfflineCandidateDetails';
import { storeMission } from '@/features/missions/actions/run';
import { postMissionData, updateSyncingStatusForMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { getPresentId } from '@/features/missions/selectors/results';
import { MissionType } from '@/features/missions/types';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import { postNewOfflineMissionFail, prepareSelectedOrgOfflineModeData } from '../actions';
import { downloadSelectedOrgOfflineModeData } from './downloadSelectedOrgOfflineModeData';

function* trySyncCompletedMission({ payload: { missionId } }: ReturnType<typeof storeMission>) {
  if (isServerId(missionId)) return;
  // An instant mission is never a candidate. It is created on the server by its next step or by the sync.
  if ((yield* select(getMissionById, missionId))?.type === MissionType.INSTANT_MISSION) return;
  if (!(yield* select(getPendingCandidate, missionId))) {
    yield* call(logException, 'Offline mission not found', 'SAGA:trySyncCompletedMission - Offline mission not found');
    return;
  }
  yield* call(doPostNewOfflineMission, missionId);
  const id = yield* select(getPresentId, missionId);
  // Send the crew's work now. If this was the mission's last step, nothing else would send it.
  if (isServerId(id)) yield* put(postMissionData(id));
}

function* doUpdateMissionResultsOnOfflineSyncFailure({ payload }: ReturnType<typeof postNewOfflineMissionFail>) {
  const { offlineMissionCandidate: candidate } = payload;
  yield* call(updateMissionResultOfflineCandidateDetails, candidate, candidate.unsavedMissionId);
  yield* put(updateSyncingStatusForMission(candidate.unsavedMissionId, false));
}

export function* offlineModeRoot() {
  yield* takeEvery(prepareSelectedOrgOfflineModeData, userWorker({ downloadSelectedOrgOfflineModeData }));
  yield* takeEvery(storeMission, userWorker({ trySyncCompletedMission }));
  yield* takeEvery(postNewOfflineMissionFail, worker({ doUpdateMissionResultsOnOfflineSyncFailure }));
}
