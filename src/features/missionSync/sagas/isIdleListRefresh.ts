import { select } from 'typed-redux-saga';
import { planningSyncFlags } from '../../../core/constants/planningSync';
import { getMissionListState } from '../../../store/rootState';
import { refreshMissionList, type refreshMissions } from '../../missions/actions/list';
import { getHasPendingUploads } from '../../missions/selectors/pendingUploads';

export type RefreshRequest = ReturnType<typeof refreshMissions> | ReturnType<typeof refreshMissionList>;

/** Whether nothing would be missed without this refresh. */
export function* isIdleListRefresh(request: RefreshRequest) {
  if (!refreshMissionList.match(request) || !request.payload.onlyIfPending) return false;
  const { failed } = yield* select(getMissionListState);
  return planningSyncFlags.skipIdleListRefresh && !failed && !(yield* select(getHasPendingUploads));
}
