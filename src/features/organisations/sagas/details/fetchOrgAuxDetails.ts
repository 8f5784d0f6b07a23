import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import type { PlanMissionStep } from '@/core/constants/planningSync';
import { type NormalizedError, normalizeError } from '@/core/errors';
import { logSyncEvent, startSyncTimer } from '@/core/syncDiagnostics';
import { getOrgList } from '@/features/missions/selectors/list';
import { orgHasPermission } from '../../rules/permissions';
import { type Organisation, Permissions } from '../../types';
import { doFetchAdditionalDetails } from './doFetchAdditionalDetails';
import { doFetchAllNoticesRecursively } from './doFetchAllNoticesRecursively';
import { doFetchBatterySets } from './doFetchBatterySets';

export type AuxStep = Exclude<PlanMissionStep, 'planningDetails'>;
/** `error` and `step` belong to the first step that failed. `steps` are all failed steps, in order. */
export type AuxFailure = { error: NormalizedError; step: AuxStep; steps: AuxStep[] };

type Step = {
  name: AuxStep;
  isOffered: (organisation: Organisation) => boolean;
  work: (orgId: number) => SagaGenerator<NormalizedError | undefined>;
};

const STEPS: Step[] = [
  {
    name: 'batterySets',
    isOffered: (organisation) => orgHasPermission(organisation, Permissions.BATTERYSET_LIST),
    work: doFetchBatterySets,
  },
  {
    name: 'workgroups',
    isOffered: (organisation) =>
      organisation.featureFlags.includes(FeatureFlag.WORKGROUPS) &&
      orgHasPermission(organisation, Permissions.ORGANISATION_VIEW),
    work: doFetchAdditionalDetails,
  },
  {
    name: 'notices',
    isOffered: ({ featureFlags }) =>
      featureFlags.includes(FeatureFlag.NOTAMS) || featureFlags.includes(FeatureFlag.LOTAMS),
    work: doFetchAllNoticesRecursively,
  },
];

function* run({ name, work }: Step, orgId: number): SagaGenerator<NormalizedError | undefined> {
  const elapsed = startSyncTimer();
  try {
    return yield* call(work, orgId);
  } catch (failure) {
    return normalizeError(failure);
  } finally {
    logSyncEvent('auxStep', { orgId, name, milliseconds: elapsed() });
  }
}

/** Fetches what planning needs besides the planning details. If a step fails, the others still run. */
export function* fetchOrgAuxDetails(
  orgId: number,
  allowedSteps?: readonly AuxStep[],
): SagaGenerator<AuxFailure | undefined> {
  const organisation = (yield* select(getOrgList)).find(({ id }) => id === orgId);
  if (!organisation) return undefined;
  let failure: AuxFailure | undefined;
  for (const step of STEPS) {
    if (!step.isOffered(organisation) || allowedSteps?.includes(step.name) === false) continue;
    const error = yield* call(run, step, orgId);
    if (error) failure = { error, step: step.name, ...failure, steps: [...(failure?.steps ?? []), step.name] };
  }
  return failure;
}
