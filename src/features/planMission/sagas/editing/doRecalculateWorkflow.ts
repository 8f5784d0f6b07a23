import { compact } from 'es-toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { getNetworkConnected } from '@/features/device/selectors';
import { withOrganisation } from '@/features/missionSync/sagas/drafts/plans';
import { cloneMissionFailed } from '@/features/missions/actions/copies';
import { getClonedMissions } from '@/features/missions/selectors/results';
import type { recalculateWorkflow } from '../../actions/draft';
import { getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import { storeJurisdiction } from './doMissionPlanningFetchJurisdiction';
import { fileOfflineDocumentation } from './fileOfflineDocumentation';
import { renewRegisters } from './renewRegisters';

/** A burst of changes within it asks the registers once. */
const BURST = 450;

/** The workflow or the RPAs have been set. Does its work only where missions are planned offline. */
export function* doRecalculateWorkflow({
  payload: { missionWorkflowVersionId = null, rpas, location },
}: ReturnType<typeof recalculateWorkflow>) {
  const open = {
    newMissionDetails: yield* select(getNewMissionDetails),
    newMissionLocation: yield* select(getNewMissionLocation),
  };
  const draft = (yield* select(withOrganisation, open)).newMissionDetails;
  const plan = { ...draft, missionWorkflowVersionId, craftIds: compact(rpas ?? draft.craftIds) };
  if (!(yield* call(fileOfflineDocumentation, plan))) {
    const clone = (yield* select(getClonedMissions)).find(({ id }) => id === draft.missionId);
    if (clone) yield* put(cloneMissionFailed(clone.id, 'Error in recalculating workflow'));
    return;
  }
  if (!(yield* select(getNetworkConnected))) return;
  if (location?.airspaceJurisdiction) yield* call(storeJurisdiction, location.airspaceJurisdiction);
  yield* delay(BURST);
  yield* call(renewRegisters, plan);
}
