import { select } from 'typed-redux-saga';
import { getPullRefreshStatus } from '../../missions/selectors/list';
import { getIsAutoSync } from '../../settings/selectors';

export function* canSyncOrgAutomatically() {
  return (yield* select(getIsAutoSync)) || (yield* select(getPullRefreshStatus));
}
