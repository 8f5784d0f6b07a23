import { call, put, select } from 'typed-redux-saga';
import { postNewOfflineMission } from '@/api/missionPlanning';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { updateSyncingStatusForMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { postNewOfflineMissionFail } from '@/features/offlineMode/actions';
import { getOfflineMissionPlanningDetailsList } from '@/features/offlineMode/selectors';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';
import { getFromCreateNewMission } from '@/features/planMission/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import type { RootState } from '@/store/rootState';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { toOfflineCommand } from '../../rules/readyMissionCommands';
import { inTurn } from '../inTurn';
import { writeState } from '../writeState';
import { getOfflineResources } from './getOfflineResources';
import { moveToServerId } from './moveToServerId';

/**
 * The request that will create the mission, if it is still to be sent. If the app has ended between two writes, only
 * the working copy holds it, because its file is written first.
 */
export const getPendingCandidate = (state: RootState, missionId: MissionId) =>
  isServerId(missionId)
    ? undefined
    : (getOfflineMissionPlanningDetailsList(state)
        .flatMap(({ offlineMissionCandidates }) => offlineMissionCandidates)
        .find((candidate) => candidate.missionId === missionId) ??
      getMissionResultById(state, missionId)?.offlineCandidateDetails);

const getMayPost = (state: RootState) =>
  getNetworkConnected(state) && (getIsAutoSync(state) || getPullRefreshStatus(state) || getFromCreateNewMission(state));

function* create(candidate: OfflineMissionCandidate) {
  yield* put(updateSyncingStatusForMission(candidate.unsavedMissionId, true));
  yield* call(writeState);
  const command = toOfflineCommand(candidate, yield* select(getOfflineResources, candidate));
  const mission = yield* callPlatform((headers) => postNewOfflineMission(command, headers), {
    late: 'Post new offline mission timout',
  });
  if (!(yield* call(moveToServerId, candidate.unsavedMissionId, mission)))
    throw new AerowyndError('The mission has been worked on before its reply came');
  yield* put(updateSyncingStatusForMission(mission.id, false));
}

function* post(missionId: MissionId) {
  const candidate = yield* select(getPendingCandidate, missionId);
  if (!candidate) return;
  try {
    if (yield* select(getMayPost)) yield* call(create, candidate);
    else yield* put(postNewOfflineMissionFail(candidate));
  } catch (failure) {
    yield* put(postNewOfflineMissionFail(candidate));
    yield* call(logException, failure, 'SAGA:doPostNewOfflineMission - Failing to post offline mission');
    yield* call(handleErrorCode, failure);
  }
}

/** Creates a mission that was planned offline, unless an earlier run has done so. Fails only if the user logs out. */
export function* doPostNewOfflineMission(unsavedMissionId: MissionId) {
  yield* inTurn(unsavedMissionId, post);
}
