import { call, put } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import type { changeOrganisation } from '@/features/missions/actions/list';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { canSyncOrgAutomatically } from './canSyncOrgAutomatically';

export function* doSyncOnOrgSwitch({ payload }: ReturnType<typeof changeOrganisation>) {
  const { newOrgId, chosenByPilot } = payload;
  if (!planningSyncFlags.scopeSyncToPlanning || !chosenByPilot || typeof newOrgId !== 'number') return;
  if (yield* call(canSyncOrgAutomatically)) yield* put(syncCurrentOrg(newOrgId, 'orgSwitch'));
}
