import { select } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { refreshMissionList, type refreshMissions } from '@/features/missions/actions/list';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getMissionListState } from '@/store/rootState';

export type RefreshRequest = ReturnType<typeof refreshMissions> | ReturnType<typeof refreshMissionList>;

/** Whether the refresh can be skipped: the last one has succeeded, and nothing waits to be sent. */
export function* isIdleListRefresh(request: RefreshRequest) {
  if (!refreshMissionList.match(request) || !request.payload.onlyIfPending) return false;
  const { failed } = yield* select(getMissionListState);
  return planningSyncFlags.skipIdleListRefresh && !failed && !(yield* select(getHasPendingUploads));
}
