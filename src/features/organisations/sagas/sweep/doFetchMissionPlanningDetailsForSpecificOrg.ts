import { call, put, select } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { getOrgList } from '@/features/missions/selectors/list';
import { setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import { reportOrgSync } from '../current/reportOrgSync';
import { prepareOrgOfflineMode } from '../details/prepareOrgOfflineMode';
import { syncOrgAuxDetails } from '../details/syncOrgAuxDetails';
import { fetchPlanningDetailsForOrgs } from './fetchPlanningDetailsForOrgs';

/** Syncs one organisation. Without `syncAux`, only its planning details and the data for offline planning. */
export function* doFetchMissionPlanningDetailsForSpecificOrg(orgId: number, syncAux = true) {
  const organisation = (yield* select(getOrgList)).find(({ id }) => id === orgId);
  if (!organisation) {
    const text = `doFetchMissionPlanningDetailsForSpecificOrg: unknown org ${orgId} — skipping`;
    yield* call(logMessage, text, Severity.Warning);
    return;
  }
  yield* put(setMissionPlanningOrgStatus(orgId, 'loading'));
  const planningError = yield* call(fetchPlanningDetailsForOrgs, [orgId]);
  if (syncAux) {
    yield* call(syncOrgAuxDetails, organisation, planningError);
    return;
  }
  yield* call(prepareOrgOfflineMode, organisation);
  yield* call(reportOrgSync, orgId, planningError);
}
