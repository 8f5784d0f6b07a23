import { call, cancel, fork, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getInstantMissionLoading } from '@/features/asyncState/selectors';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { doSyncDirtyMissions } from '@/features/missionSync/sagas/runs/doSyncDirtyMissions';
import { getUnpostedInstantMissions } from '@/features/missions/selectors/pendingUploads';
import { resetAllNotices } from '@/features/organisations/actions';
import { holdScreen } from './holdScreen';
import { revalidateNetworkConnectivity } from './offlineConditions';
import { processUnsavedInstantMissions } from './processUnsavedInstantMissions';

/** Creates the missions on the server. The screen is blocked only until they have their ids. */
function* createAll() {
  const isFree = !(yield* select(getInstantMissionLoading));
  const holding = isFree && (yield* fork(holdScreen));
  for (const { id } of yield* select(getUnpostedInstantMissions))
    yield* inTurn(id, (presentId) => call(processUnsavedInstantMissions, presentId));
  if (holding) yield* cancel(holding);
}

/** Creates the instant missions that were made on the device, and sends what was recorded on them. Never throws. */
export function* doSyncDirtyInstantMissions() {
  yield* put(resetAllNotices());
  try {
    if ((yield* select(getUnpostedInstantMissions)).length === 0) return;
    if (!(yield* call(revalidateNetworkConnectivity))) return;
    yield* call(createAll);
    yield* call(doSyncDirtyMissions);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doSyncDirtyInstantMissions - Failing to sync dirty mission');
  }
}
