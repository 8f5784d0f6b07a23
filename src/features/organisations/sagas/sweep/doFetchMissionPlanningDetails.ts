import { call, delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { fetchMissionPlanningDetails as fetchDetails } from '@/api/missionPlanning';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { AerowyndError, normalizeError } from '@/core/errors';
import { logException } from '@/core/logging';
import { logSyncEvent } from '@/core/syncDiagnostics';
import {
  removeOrgFromLoadingIds,
  setOrgDetailsLoadingIds,
  startBackgroundOrgDetailsLoading,
  startOrgDetailsLoading,
  stopBackgroundOrgDetailsLoading,
  stopOrgDetailsLoading,
} from '@/features/asyncState/actions';
import { isOrgSyncedRecently } from '@/features/asyncState/rules/orgStatus';
import { getPlanMissionOrgStatuses } from '@/features/asyncState/selectors';
import { getAuthentications } from '@/features/login/selectors';
import { getOrgList, getSelectedOrg } from '@/features/missions/selectors/list';
import {
  type fetchMissionPlanningDetails,
  getMissionPlanningDetailsFailed,
  getMissionPlanningDetailsSuccess,
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
  updateMissionPlanningLoading,
} from '@/features/planMission/actions/organisation';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { runningOrgRefreshes } from '../../rules/runningSyncs';
import type { Organisation } from '../../types';
import type { AuxStep } from '../details/fetchOrgAuxDetails';
import { syncOrgAuxDetails } from '../details/syncOrgAuxDetails';
import { fetchPlanningDetailsForOrgs } from './fetchPlanningDetailsForOrgs';
import {
  ORG_SWEEP_SPACING_MS,
  type PlanningFailures,
  resolvePlanningDetailsFailures,
} from './resolvePlanningDetailsFailures';

const TIMEOUT = 'Get mission planning details timeout';
const AUX_STEPS: AuxStep[] = ['batterySets', 'workgroups', 'notices'];

/** The settings of one sweep, which syncs the planning data of all organisations. */
type Scope = {
  isManual: boolean;
  /** Skips organisations that are up to date, except for the exempt steps. */
  isThrottled: boolean;
  /** Organisations whose last sync failed. */
  failedOrgIds: ReadonlySet<number>;
  exemptSteps: AuxStep[];
  hasExemptSteps: boolean;
};
type Plan = { selected?: Organisation; background: { organisation: Organisation; isFull: boolean }[] };

const isSignedIn = () => select((state) => getAuthentications(state)?.isAuthenticated === true);

function* getScope(isManual: boolean): SagaGenerator<Scope> {
  const statuses = Object.entries(yield* select(getPlanMissionOrgStatuses));
  const { throttleRecentSync, throttleExemptSteps: exempt } = planningSyncFlags;
  const exemptSteps = AUX_STEPS.filter((step) => exempt[step]);
  return {
    isManual,
    isThrottled: !isManual && throttleRecentSync && statuses.some(([, status]) => isOrgSyncedRecently(status)),
    failedOrgIds: new Set(statuses.flatMap(([id, { status }]) => (status === 'error' ? [Number(id)] : []))),
    exemptSteps,
    hasExemptSteps: exemptSteps.length > 0 || exempt.offlinePrep || exempt.planningDetails,
  };
}

function* planSweep({ isManual, isThrottled, failedOrgIds, hasExemptSteps }: Scope): SagaGenerator<Plan> {
  const selectedId = yield* select(getSelectedOrg);
  const statuses = yield* select(getPlanMissionOrgStatuses);
  const isDue = ({ id }: Organisation) => failedOrgIds.has(id) || !isOrgSyncedRecently(statuses[id]);
  const idle = (yield* select(getOrgList)).filter(({ id }) => !runningOrgRefreshes().has(id));
  const plan: Plan = {
    selected: idle.find((organisation) => organisation.id === selectedId && (isManual || isDue(organisation))),
    background: idle
      .filter(({ id }) => id !== selectedId)
      .map((organisation) => ({ organisation, isFull: !isThrottled || isDue(organisation) }))
      .filter(({ isFull }) => isFull || hasExemptSteps),
  };
  const ids = plan.background.map(({ organisation }) => organisation.id);
  yield* put(setOrgDetailsLoadingIds(plan.selected ? [plan.selected.id, ...ids] : ids));
  return plan;
}

function* reportFailure(failure: unknown) {
  yield* call(logException, failure, 'SAGA:doFetchMissionPlanningDetails');
  yield* put(getMissionPlanningDetailsFailed(normalizeError(failure)));
  yield* call(handleErrorCode, failure);
}

/** Fetches the planning details of all organisations in one request. Returns whether that worked. */
function* fetchAllPlanningDetails(): SagaGenerator<boolean> {
  try {
    const details = yield* callPlatform((headers) => fetchDetails(headers), { late: TIMEOUT });
    if (!details) throw new AerowyndError(TIMEOUT);
    yield* put(getMissionPlanningDetailsSuccess(details));
    return true;
  } catch (failure) {
    yield* call(reportFailure, failure);
    return false;
  }
}

function* syncBackground(background: Plan['background'], { exemptSteps }: Scope, hasDetails: boolean) {
  const { planningDetails, offlinePrep } = planningSyncFlags.throttleExemptSteps;
  const unresolved = background.filter(({ isFull }) => isFull || planningDetails).map(({ organisation: { id } }) => id);
  const failures: PlanningFailures =
    hasDetails || unresolved.length === 0 ? new Map() : yield* call(resolvePlanningDetailsFailures, unresolved);

  for (const [i, { organisation, isFull }] of background.entries()) {
    if (!(yield* isSignedIn())) {
      const error = normalizeError('Authentication lost during sync');
      const left = background
        .slice(i)
        .map((entry) => setMissionPlanningOrgStatus(entry.organisation.id, 'error', error));
      yield* put(setMissionPlanningOrgStatuses(left));
      return;
    }
    const steps = isFull ? undefined : exemptSteps;
    yield* call(syncOrgAuxDetails, organisation, failures.get(organisation.id), steps, isFull || offlinePrep);
    yield* put(removeOrgFromLoadingIds(organisation.id));
    yield* delay(ORG_SWEEP_SPACING_MS);
  }
}

function* sweep(isManual: boolean) {
  yield* put(startOrgDetailsLoading());
  const scope = yield* call(getScope, isManual);
  yield* call(planSweep, scope);
  const hasDetails = !scope.isThrottled && (yield* call(fetchAllPlanningDetails));

  // Plan again, as the organisations, the selection and the running refreshes may have changed during the request.
  const { selected, background } = yield* call(planSweep, scope);
  logSyncEvent('sweep', { isManual, hasDetails, selected: selected?.id, background: background.length });
  if (selected) {
    const planningError = hasDetails ? undefined : yield* call(fetchPlanningDetailsForOrgs, [selected.id]);
    yield* call(syncOrgAuxDetails, selected, planningError);
    yield* put(removeOrgFromLoadingIds(selected.id));
  }
  yield* put(stopOrgDetailsLoading());
  if (background.length === 0) return;
  yield* put(startBackgroundOrgDetailsLoading());
  yield* call(syncBackground, background, scope, hasDetails);
}

/** Syncs the planning data of all organisations, the selected one first. */
export function* doFetchMissionPlanningDetails({ payload }: ReturnType<typeof fetchMissionPlanningDetails>) {
  try {
    if (yield* isSignedIn()) yield* call(sweep, payload.manual);
  } catch (failure) {
    yield* call(reportFailure, failure);
  } finally {
    yield* put(updateMissionPlanningLoading(false));
    yield* put(setOrgDetailsLoadingIds([]));
    yield* put(stopOrgDetailsLoading());
    yield* put(stopBackgroundOrgDetailsLoading());
  }
}
