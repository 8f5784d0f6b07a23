import { put, spawn } from 'typed-redux-saga';
import { refreshCurrentUserOnPull } from '@/features/login/sagas/user/refreshCurrentUserOnPull';
import { refreshMissions, type updatePullRefreshStatus } from '@/features/missions/actions/list';

export function* initPullToRefresh({ payload }: ReturnType<typeof updatePullRefreshStatus>) {
  if (!payload.pullRefreshStatus) return;
  if (payload.manual) yield* spawn(refreshCurrentUserOnPull);
  yield* put(refreshMissions(payload.manual));
}
