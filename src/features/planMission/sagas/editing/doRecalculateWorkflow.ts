import { compact } from 'es-toolkit';
import { all, call, delay, put, select } from 'typed-redux-saga';
import { initiateAirspaceCheck, updateAirspaceCheckSettingRuleset } from '@/features/airspace/actions';
import { JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION } from '@/features/airspace/rules/rulesets';
import { getAirspaceQueryFeatures } from '@/features/airspace/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { locationFeaturesToPolygons } from '@/features/map/rules/mapFeatures';
import { withOrganisation } from '@/features/missionSync/sagas/drafts/plans';
import { cloneMissionFailed } from '@/features/missions/actions/copies';
import { getClonedMissions } from '@/features/missions/selectors/results';
import type { MissionLocation } from '@/features/missions/types';
import type { recalculateWorkflow } from '../../actions/draft';
import { getNewMissionDetails, getNewMissionLocation, getWorkflowOfPlan } from '../../selectors';
import { storeJurisdiction } from './doMissionPlanningFetchJurisdiction';
import { fileOfflineDocumentation } from './fileOfflineDocumentation';
import { renewRegisters } from './renewRegisters';

// For the airspace check to take in each change.
const RULESET_TIME = 450;
const JURISDICTION_TIME = 400;

function* checkAirspace(location: MissionLocation | null | undefined) {
  const jurisdiction = location?.airspaceJurisdiction;
  if (jurisdiction) {
    yield* call(storeJurisdiction, jurisdiction);
    yield* delay(JURISDICTION_TIME);
  }
  const area = jurisdiction ? locationFeaturesToPolygons(location.features) : yield* select(getAirspaceQueryFeatures);
  const requiresExternalUrl = Boolean(
    jurisdiction && JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION[jurisdiction.identifier],
  );
  if (area?.length) yield* put(initiateAirspaceCheck(area, true, requiresExternalUrl));
}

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
  const workflow = yield* select(getWorkflowOfPlan, plan);
  yield* put(updateAirspaceCheckSettingRuleset(workflow?.delegatedAuthority?.authorityType?.ruleset?.identifier));
  yield* delay(RULESET_TIME);
  // Side by side: until the check begins, the form shows the verdict under the last workflow's rules.
  yield* all([call(renewRegisters, plan), call(checkAirspace, location)]);
}
