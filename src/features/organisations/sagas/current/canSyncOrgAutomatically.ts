import { select } from 'typed-redux-saga';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getIsAutoSync } from '@/features/settings/selectors';

export function* canSyncOrgAutomatically() {
  return (yield* select(getIsAutoSync)) || (yield* select(getPullRefreshStatus));
}
