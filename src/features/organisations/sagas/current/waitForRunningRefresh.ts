import { call, race, type SagaGenerator, take } from 'typed-redux-saga';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import { runningOrgRefreshes } from '../../rules/runningSyncs';
import type { OrgRefreshOutcome } from '../../types';

export function* waitForRunningRefresh(orgId: number): SagaGenerator<OrgRefreshOutcome> {
  const refresh = runningOrgRefreshes().get(orgId);
  if (!refresh) return 'skipped';
  const { outcome } = yield* race({ outcome: call(() => refresh), userLeft: take(USER_LEAVES) });
  return outcome ?? 'loggedOut';
}
