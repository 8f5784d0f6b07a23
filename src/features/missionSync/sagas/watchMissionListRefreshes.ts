import { call, fork, join, put, race, select, take } from 'typed-redux-saga';
import { withLogoutRace } from '../../../store/sagas/withLogoutRace';
import { worker } from '../../../store/sagas/worker';
import { refreshMissionList, refreshMissions, updatePullRefreshStatus } from '../../missions/actions/list';
import { getPullRefreshStatus } from '../../missions/selectors/list';
import { doRefreshMissions } from './doRefreshMissions';
import { isIdleListRefresh, type RefreshRequest } from './isIdleListRefresh';

const REQUESTS = [refreshMissions.type, refreshMissionList.type];

/** Gives the full refresh that was asked for while only the list was being refreshed; all other requests are covered. */
function* serve(request: RefreshRequest, refresh: () => Generator) {
  const task = yield* fork(refresh);
  let followUp: RefreshRequest | undefined;
  while (true) {
    const { next } = yield* race({ done: join(task), next: take<RefreshRequest>(REQUESTS) });
    if (!next) return followUp;
    if (refreshMissionList.match(request) && refreshMissions.match(next)) followUp = next;
  }
}

/** One refresh at a time, however many ask for it. */
export function* watchMissionListRefreshes(refresh: () => Generator = withLogoutRace(doRefreshMissions)) {
  const guarded = worker('watchMissionListRefreshes', refresh);
  while (true) {
    let request: RefreshRequest | undefined = yield* take<RefreshRequest>(REQUESTS);
    if (yield* call(isIdleListRefresh, request)) {
      // Others wait for the end of a refresh.
      if (!(yield* select(getPullRefreshStatus))) yield* put(updatePullRefreshStatus(false));
      continue;
    }
    while (request) request = yield* serve(request, guarded);
  }
}
