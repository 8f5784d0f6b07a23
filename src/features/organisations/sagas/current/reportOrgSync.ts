import { call, put } from 'typed-redux-saga';
import type { NormalizedError } from '@/core/errors';
import { isDeviceCurrentlyOnline } from '@/core/network';
import { setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import type { AuxFailure } from '../details/fetchOrgAuxDetails';

export function* reportOrgSync(orgId: number, planningError?: NormalizedError, auxFailure?: AuxFailure) {
  const error = planningError ?? auxFailure?.error;
  if (!error) {
    yield* put(setMissionPlanningOrgStatus(orgId, 'success', null, null, new Date().toISOString()));
    return;
  }
  const failedSteps = [...(planningError ? ['planningDetails'] : []), ...(auxFailure?.steps ?? [])];
  const isOnline = yield* call(isDeviceCurrentlyOnline);
  yield* put(setMissionPlanningOrgStatus(orgId, 'error', error, failedSteps, null, !isOnline));
}
