import type { Action } from '@reduxjs/toolkit';
import { all, call, cancel, delay, join, put, race, type SagaGenerator, select, spawn, take } from 'typed-redux-saga';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { debugTrace, logException } from '@/core/logging';
import { isOrgSyncedRecently } from '@/features/asyncState/rules/orgStatus';
import { makeGetPlanMissionOrgStatus } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { refreshMissionList, refreshMissions } from '@/features/missions/actions/list';
import { isListRefreshEnd } from '@/features/missions/rules/listRefresh';
import { getOrgList } from '@/features/missions/selectors/list';
import { type syncCurrentOrg, syncCurrentOrgDone } from '@/features/planMission/actions/organisation';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import { syncingCurrentOrgIds } from '../../rules/runningSyncs';
import type { OrgSyncReason, OrgSyncSkipReason } from '../../types';
import { type OrgRefreshResult, runOrgRefresh } from './runOrgRefresh';

const CURRENT_ORG_JOIN_GRACE_MS = 5000;

type OrgId = ReturnType<typeof syncCurrentOrg>['payload']['orgId'];

const isDoneFor = (orgId: OrgId) => (action: Action) =>
  syncCurrentOrgDone.match(action) && action.payload.orgId === orgId;

function* findSkipReason(orgId: OrgId, reason: OrgSyncReason): SagaGenerator<OrgSyncSkipReason | undefined> {
  if (orgId == null) return 'noOrganisation';
  if (!(yield* select(getNetworkConnected))) return 'offline';
  if (!(yield* select(getOrgList)).some(({ id }) => id === orgId)) return 'unknownOrganisation';
  const status = yield* select(makeGetPlanMissionOrgStatus(orgId));
  return reason !== 'manual' && isOrgSyncedRecently(status) ? 'syncedRecently' : undefined;
}

/** Waits for the refresh up to a time limit. After that, it continues in the background. */
function* refresh(orgId: number): SagaGenerator<OrgRefreshResult> {
  const task = yield* spawn(runOrgRefresh, orgId);
  const { result, userLeft } = yield* race({
    result: join(task),
    userLeft: take(USER_LEAVES),
    late: delay(API_REQUEST_TIMEOUT),
  });
  if (userLeft) yield* cancel(task);
  return (result as OrgRefreshResult | undefined) ?? { outcome: userLeft ? 'loggedOut' : 'skipped', synced: false };
}

function* sync(orgId: OrgId, reason: OrgSyncReason): SagaGenerator<boolean> {
  const skipReason = yield* call(findSkipReason, orgId, reason);
  debugTrace('planningSync', 'syncCurrentOrg', { orgId, reason, skipReason });
  let synced = false;
  if (orgId != null && !skipReason) {
    const result = yield* call(refresh, orgId);
    if (result.outcome === 'loggedOut') return false;
    synced = result.synced;
  }
  if (reason === 'openMission') return synced;
  // If the organisation is not known yet, only a full refresh fetches it.
  const request =
    skipReason === 'unknownOrganisation'
      ? refreshMissions(reason === 'manual')
      : refreshMissionList(reason === 'orgSwitch');
  const { userLeft } = yield* race({
    refreshed: all([take(isListRefreshEnd), put(request)]),
    userLeft: take(USER_LEAVES),
    late: delay(API_REQUEST_TIMEOUT),
  });
  return synced && !userLeft;
}

/** Syncs one organisation and then the mission list. Requests during a running sync wait for that one. */
export function* doSyncCurrentOrg({ payload: { orgId, reason } }: ReturnType<typeof syncCurrentOrg>) {
  const syncing = syncingCurrentOrgIds();
  const isOpening = reason === 'openMission';
  if (orgId != null && syncing.has(orgId)) {
    if (!isOpening)
      yield* race({
        done: take(isDoneFor(orgId)),
        userLeft: take(USER_LEAVES),
        late: delay(2 * API_REQUEST_TIMEOUT + CURRENT_ORG_JOIN_GRACE_MS),
      });
    return;
  }
  if (orgId != null && !isOpening) syncing.add(orgId);
  let synced = false;
  try {
    synced = yield* call(sync, orgId, reason);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doSyncCurrentOrg');
  } finally {
    if (!isOpening) {
      if (orgId != null) syncing.delete(orgId);
      yield* put(syncCurrentOrgDone(orgId, synced));
    }
  }
}
