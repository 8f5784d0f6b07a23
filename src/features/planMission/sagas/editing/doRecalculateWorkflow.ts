import { compact } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getNetworkConnected } from '@/features/device/selectors';
import { cloneMissionFailed } from '@/features/missions/actions/copies';
import { getClonedMissions } from '@/features/missions/selectors/results';
import type { recalculateWorkflow } from '../../actions/draft';
import { getWorkflowAuthorityIds } from '../../rules/registerStatuses';
import { getNewMissionDetails, getNewMissionLocation, getWorkflowOfPlan } from '../../selectors';
import { withOrganisation } from '../opening/openPlans';
import { doClearOrgRegisters } from '../registers/doClearOrgRegisters';
import { storeJurisdiction } from './doMissionPlanningFetchJurisdiction';
import { fileOfflineDocumentation } from './fileOfflineDocumentation';

/** Runs when the workflow or the RPAs have been set. With offline planning it gives the plan its forms. */
export function* doRecalculateWorkflow({
  payload: { missionWorkflowVersionId = null, rpas, location },
}: ReturnType<typeof recalculateWorkflow>) {
  const open = {
    newMissionDetails: yield* select(getNewMissionDetails),
    newMissionLocation: yield* select(getNewMissionLocation),
  };
  const draft = (yield* select(withOrganisation, open)).newMissionDetails;
  const plan = { ...draft, missionWorkflowVersionId, craftIds: compact(rpas ?? draft.craftIds) };
  const isConnected = yield* select(getNetworkConnected);
  const workflow = yield* select(getWorkflowOfPlan, plan);
  // The new workflow has no registers, so the statuses from the previous workflow's registers must not stay.
  if (isConnected && workflow && getWorkflowAuthorityIds(workflow).length === 0) yield* call(doClearOrgRegisters);
  if (!(yield* call(fileOfflineDocumentation, plan))) {
    const clone = (yield* select(getClonedMissions)).find(({ id }) => id === draft.missionId);
    if (clone) yield* put(cloneMissionFailed(clone.id, 'Error in recalculating workflow'));
    return;
  }
  if (isConnected && location?.airspaceJurisdiction) yield* call(storeJurisdiction, location.airspaceJurisdiction);
}
