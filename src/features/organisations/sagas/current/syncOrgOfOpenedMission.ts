import { call, put, select } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { getOrgDetailsLoadingIds } from '@/features/asyncState/selectors';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import type { SelectedOrganisation } from '../../types';
import { canSyncOrgAutomatically } from './canSyncOrgAutomatically';

export function* syncOrgOfOpenedMission(orgId: SelectedOrganisation | undefined) {
  if (!planningSyncFlags.scopeSyncToPlanning || typeof orgId !== 'number') return;
  const isSwept = (yield* select(getOrgDetailsLoadingIds)).includes(orgId);
  if (!isSwept && (yield* call(canSyncOrgAutomatically))) yield* put(syncCurrentOrg(orgId, 'openMission'));
}
