import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { makeGetPlanMissionOrgStatus } from '@/features/asyncState/selectors';
import type { OrgRefreshOutcome } from '../../types';
import { refreshOrganisation } from './refreshOrganisation';

export type OrgRefreshResult = { outcome: OrgRefreshOutcome; synced: boolean };

export function* runOrgRefresh(orgId: number): SagaGenerator<OrgRefreshResult> {
  const outcome = yield* call(refreshOrganisation, orgId);
  const { status } = yield* select(makeGetPlanMissionOrgStatus(orgId));
  return { outcome, synced: outcome === 'refreshed' && status === 'success' };
}
