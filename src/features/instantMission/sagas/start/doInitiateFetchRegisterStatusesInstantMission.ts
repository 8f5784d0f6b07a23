import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { startPlanMissionLoadingRegisters, stopPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { getAuthUser } from '@/features/login/selectors';
import {
  getRoleIsForInstantMission,
  getSelectedOrg,
  getSelectedOrgIsPilotRole,
} from '@/features/missions/selectors/list';
import { VisualLineOfSight } from '@/features/missions/types';
import {
  getMissionPlanningDetailsSuccess,
  mergeMissionPlanningDetailsForOrgs,
} from '@/features/planMission/actions/organisation';
import { getWorkflowAuthorityIds } from '@/features/planMission/rules/registerStatuses';
import { doGetPersonnelMissionRegisterStatuses } from '@/features/planMission/sagas/registers/fetchStatuses';
import { getCurrentPlanningDetails } from '@/features/planMission/selectors';
import { computeTimeOfDay } from '../../rules/timeOfDay';
import { getInstantMissionAirspaceCheckParameters } from '../../selectors';
import { getInstantMissionWorkflow, revalidateNetworkConnectivity } from '../conditions';

const DETAILS_LIMIT = 30000;
/** Requests that follow each other closely make one. */
const GATHERING_TIME = 450;

function* waitForCurrentPlanningDetails() {
  while (!(yield* select(getCurrentPlanningDetails)))
    yield* take([getMissionPlanningDetailsSuccess.type, mergeMissionPlanningDetailsForOrgs.type]);
}

/** Whether the registers let the user fly the organisation's instant missions at this time of day. */
export function* doInitiateFetchRegisterStatusesInstantMission() {
  if (!(yield* call(revalidateNetworkConnectivity))) return;
  if (!(yield* select(getSelectedOrgIsPilotRole)) && !(yield* select(getRoleIsForInstantMission))) return;
  yield* race([call(waitForCurrentPlanningDetails), delay(DETAILS_LIMIT)]);
  const managingOrganisationId = yield* select(getSelectedOrg);
  const user = yield* select(getAuthUser);
  const authorityIds = getWorkflowAuthorityIds((yield* select(getInstantMissionWorkflow)) ?? {});
  if (typeof managingOrganisationId !== 'number' || !user || authorityIds.length === 0) return;
  const parameters = yield* select(getInstantMissionAirspaceCheckParameters);
  try {
    yield* put(startPlanMissionLoadingRegisters());
    yield* delay(GATHERING_TIME);
    yield* call(doGetPersonnelMissionRegisterStatuses, {
      authorityIds,
      rpaIds: [],
      personIds: [user.id],
      managingOrganisationId,
      timeOfDay: computeTimeOfDay(new Date().toISOString(), parameters?.sunsetAndRise),
      visualLineOfSight: VisualLineOfSight.VLOS,
    });
  } finally {
    yield* put(stopPlanMissionLoadingRegisters());
  }
}
