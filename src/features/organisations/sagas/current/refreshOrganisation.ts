import type { Action } from '@reduxjs/toolkit';
import { call, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { removeOrgFromLoadingIds, setOrgLoadingIds } from '@/features/asyncState/actions';
import { getOrgDetailsLoadingIds, makeGetPlanMissionOrgStatus } from '@/features/asyncState/selectors';
import { setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import { USER_LEAVES, untilUserLeaves } from '@/store/sagas/withLogoutRace';
import { runningOrgRefreshes } from '../../rules/runningSyncs';
import type { OrgRefreshOutcome } from '../../types';
import { doFetchMissionPlanningDetailsForSpecificOrg } from '../sweep/doFetchMissionPlanningDetailsForSpecificOrg';
import { waitForRunningRefresh } from './waitForRunningRefresh';

const isLetGo = (orgId: number) => (action: Action) =>
  (removeOrgFromLoadingIds.match(action) && action.payload.orgId === orgId) ||
  (setOrgLoadingIds.match(action) && !action.payload.orgIds.includes(orgId));

function* refresh(orgId: number): SagaGenerator<OrgRefreshOutcome> {
  const running = runningOrgRefreshes();
  let tell = (_outcome: OrgRefreshOutcome) => {};
  running.set(
    orgId,
    new Promise((resolve) => {
      tell = resolve;
    }),
  );
  let outcome: OrgRefreshOutcome = 'skipped';
  try {
    const { userLeft } = yield* untilUserLeaves(() => doFetchMissionPlanningDetailsForSpecificOrg(orgId));
    outcome = userLeft ? 'loggedOut' : 'refreshed';
  } finally {
    running.delete(orgId);
    tell(outcome);
  }
  return outcome;
}

/** Syncs one organisation. If another run is already doing that, waits for it instead. */
export function* refreshOrganisation(orgId: number): SagaGenerator<OrgRefreshOutcome> {
  const getStatus = makeGetPlanMissionOrgStatus(orgId);
  if (runningOrgRefreshes().has(orgId)) return yield* call(waitForRunningRefresh, orgId);
  if ((yield* select(getStatus)).status === 'loading') return 'skipped';
  if ((yield* select(getOrgDetailsLoadingIds)).includes(orgId)) {
    yield* put(setMissionPlanningOrgStatus(orgId, 'loading'));
    const { userLeft } = yield* race({ letGo: take(isLetGo(orgId)), userLeft: take(USER_LEAVES) });
    if (userLeft) return 'loggedOut';
    if (runningOrgRefreshes().has(orgId)) return yield* call(waitForRunningRefresh, orgId);
    // If the status is still "loading", the sweep had nothing to do for this organisation.
    if ((yield* select(getStatus)).status !== 'loading') return 'leftToSweep';
  }
  return yield* call(refresh, orgId);
}
