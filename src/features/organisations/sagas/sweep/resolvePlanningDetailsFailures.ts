import { chunk } from 'es-toolkit';
import { call, delay, type SagaGenerator } from 'typed-redux-saga';
import { PlanningFetchStrategy, planningSyncFlags } from '@/core/constants/planningSync';
import { type NormalizedError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { isDeviceCurrentlyOnline } from '@/core/network';
import { fetchPlanningDetailsForOrgs } from './fetchPlanningDetailsForOrgs';

const PLANNING_BATCH_TIMEOUT_MS = 20_000;
/** The pause between the requests of a sweep. */
export const ORG_SWEEP_SPACING_MS = 100;
const LARGE_SWEEP_ORG_COUNT = 20;
const LARGE_SWEEP_BATCH_SIZE = 10;
const SMALL_SWEEP_BATCH_SIZE = 5;

/** The errors by organisation id. */
export type PlanningFailures = Map<number, NormalizedError>;

const request = (orgIds: number[]) => fetchPlanningDetailsForOrgs(orgIds, PLANNING_BATCH_TIMEOUT_MS, false);

const flag = (orgIds: number[], error: NormalizedError, failures: PlanningFailures) => {
  for (const orgId of orgIds) failures.set(orgId, error);
};

/** Splits a failed group in half again and again, until only the organisations that cause the failure are left. */
function* pinpointPlanningDetailsFailures(
  orgIds: number[],
  error: NormalizedError,
  failures: PlanningFailures,
): SagaGenerator<void> {
  if (orgIds.length < 2) {
    flag(orgIds, error, failures);
    return;
  }
  for (const half of chunk(orgIds, Math.ceil(orgIds.length / 2))) {
    yield* delay(ORG_SWEEP_SPACING_MS);
    const halfError = yield* call(request, half);
    if (halfError) yield* call(pinpointPlanningDetailsFailures, half, halfError, failures);
  }
}

function* collectInBatches(orgIds: number[], failures: PlanningFailures) {
  const size = orgIds.length < LARGE_SWEEP_ORG_COUNT ? SMALL_SWEEP_BATCH_SIZE : LARGE_SWEEP_BATCH_SIZE;
  const failed: { batch: number[]; error: NormalizedError }[] = [];
  for (const batch of chunk(orgIds, size)) {
    const error = yield* call(request, batch);
    if (error) failed.push({ batch, error });
    yield* delay(ORG_SWEEP_SPACING_MS);
  }
  if (failed.length === 0) return;
  const isOnline = yield* call(isDeviceCurrentlyOnline);
  for (const { batch, error } of failed) {
    if (!isOnline) {
      flag(batch, error, failures);
      continue;
    }
    yield* call(pinpointPlanningDetailsFailures, batch, error, failures);
    yield* delay(ORG_SWEEP_SPACING_MS);
  }
}

function* collectPlanningDetailsFailures(orgIds: number[]) {
  const failures: PlanningFailures = new Map();
  switch (planningSyncFlags.fetchStrategy) {
    case PlanningFetchStrategy.BULK: {
      const error = yield* call(request, orgIds);
      if (error) flag(orgIds, error, failures);
      break;
    }
    case PlanningFetchStrategy.ONE_BY_ONE:
      for (const orgId of orgIds) {
        const error = yield* call(request, [orgId]);
        if (error) failures.set(orgId, error);
        yield* delay(ORG_SWEEP_SPACING_MS);
      }
      break;
    default:
      yield* call(collectInBatches, orgIds, failures);
  }
  return failures;
}

/** Fetches the planning details of these organisations. If one of them fails, the others still get theirs. */
export function* resolvePlanningDetailsFailures(orgIds: number[]) {
  const failures = yield* call(collectPlanningDetailsFailures, orgIds);
  for (const [orgId, { message, status }] of failures) {
    const reply = status === null ? '' : ` (${status})`;
    const text = `resolvePlanningDetailsFailures: org ${orgId} failed: ${message}${reply}`;
    yield* call(logMessage, text, Severity.Warning);
  }
  return failures;
}
