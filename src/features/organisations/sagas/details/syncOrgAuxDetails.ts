import { call, put } from 'typed-redux-saga';
import { type NormalizedError, normalizeError } from '@/core/errors';
import { logException } from '@/core/logging';
import { isDeviceCurrentlyOnline } from '@/core/network';
import { setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import type { Organisation } from '../../types';
import { reportOrgSync } from '../current/reportOrgSync';
import { type AuxStep, fetchOrgAuxDetails } from './fetchOrgAuxDetails';
import { prepareOrgOfflineMode } from './prepareOrgOfflineMode';

/**
 * Syncs the rest of an organisation's data after its planning details. `planningError` is given if those failed. With
 * `allowedSteps` the sync is partial, and only a failure changes the organisation's status.
 */
export function* syncOrgAuxDetails(
  organisation: Organisation,
  planningError?: NormalizedError,
  allowedSteps?: readonly AuxStep[],
  preparesOffline = true,
) {
  const { id } = organisation;
  try {
    if (!planningError && !allowedSteps) yield* put(setMissionPlanningOrgStatus(id, 'loading'));
    if (preparesOffline) yield* call(prepareOrgOfflineMode, organisation);
    const auxFailure = yield* call(fetchOrgAuxDetails, id, allowedSteps);
    if (planningError || auxFailure || !allowedSteps) yield* call(reportOrgSync, id, planningError, auxFailure);
  } catch (failure) {
    yield* call(logException, failure, `SAGA:syncOrgAuxDetails:${id}`);
    const isOnline = yield* call(isDeviceCurrentlyOnline);
    const [error, step] = planningError ? [planningError, 'planningDetails'] : [normalizeError(failure), null];
    yield* put(setMissionPlanningOrgStatus(id, 'error', error, step, null, !isOnline));
  }
}
