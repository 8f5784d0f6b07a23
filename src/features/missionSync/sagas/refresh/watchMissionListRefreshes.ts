import { call, fork, join, put, race, select, take } from 'typed-redux-saga';
import { getNetworkConnected } from '@/features/device/selectors';
import { refreshMissionList, refreshMissions, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getMissionListState } from '@/store/rootState';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import { doRefreshMissions } from './doRefreshMissions';
import { isIdleListRefresh, type RefreshRequest } from './isIdleListRefresh';

const REQUESTS = [refreshMissions.type, refreshMissionList.type];

function* hasLeftWork() {
  // Without a connection another run could not send anything.
  if (!(yield* select(getNetworkConnected))) return false;
  return (yield* select(getMissionListState)).failed || (yield* select(getHasPendingUploads));
}

/**
 * Runs a refresh. Returns a full refresh that was requested in the meantime, if this one has not covered it: this one
 * was not a full one, has failed, or has left work waiting.
 */
function* serve(request: RefreshRequest, refresh: () => Generator) {
  const task = yield* fork(refresh);
  let followUp: RefreshRequest | undefined;
  while (true) {
    const { next } = yield* race({ done: join(task), next: take<RefreshRequest>(REQUESTS) });
    if (!next) break;
    if (refreshMissions.match(next)) followUp = next;
  }
  return followUp && (refreshMissionList.match(request) || (yield* call(hasLeftWork))) ? followUp : undefined;
}

/** Runs one refresh at a time, however many are requested. */
export function* watchMissionListRefreshes() {
  const refresh = worker({ watchMissionListRefreshes: doRefreshMissions });
  const serveAll = withLogoutRace(function* (first: RefreshRequest) {
    let request: RefreshRequest | undefined = first;
    while (request) request = yield* serve(request, refresh);
  });
  while (true) {
    const request = yield* take<RefreshRequest>(REQUESTS);
    if (!(yield* call(isIdleListRefresh, request))) yield* call(serveAll, request);
    // Report the end even of a skipped refresh, because others wait for it.
    else if (!(yield* select(getPullRefreshStatus))) yield* put(updatePullRefreshStatus(false));
  }
}
