import { all, call, delay, put, race, select, take } from 'typed-redux-saga';
import { startPlanMissionLoadingRegisters, stopPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { renewWhatIsDue } from '@/features/login/sagas/tokenTimer';
import {
  getMissionPlanningDetailsSuccess,
  mergeMissionPlanningDetailsForOrgs,
} from '@/features/planMission/actions/organisation';
import { doGetPersonnelMissionRegisterStatuses } from '@/features/planMission/sagas/registers/fetchStatuses';
import { getCurrentPlanningDetails } from '@/features/planMission/selectors';
import { getInstantPilotQuestion } from '../../selectors';
import { revalidateNetworkConnectivity } from '../offlineConditions';

const DETAILS_LIMIT = 30000;
/** Milliseconds to wait, so that several actions in quick succession send only one request. */
const GATHERING_TIME = 450;

function* waitForCurrentPlanningDetails() {
  while (!(yield* select(getCurrentPlanningDetails)))
    yield* take([getMissionPlanningDetailsSuccess.type, mergeMissionPlanningDetailsForOrgs.type]);
}

/** Asks the registers whether the user may fly the organisation's instant missions at this time of day. */
export function* doInitiateFetchRegisterStatusesInstantMission() {
  if (!(yield* call(revalidateNetworkConnectivity))) return;
  yield* race([call(waitForCurrentPlanningDetails), delay(DETAILS_LIMIT)]);
  if (!(yield* select(getInstantPilotQuestion))) return;
  try {
    yield* put(startPlanMissionLoadingRegisters());
    yield* all([delay(GATHERING_TIME), call(renewWhatIsDue)]);
    const question = yield* select(getInstantPilotQuestion);
    if (question) yield* call(doGetPersonnelMissionRegisterStatuses, question, getInstantPilotQuestion);
  } finally {
    yield* put(stopPlanMissionLoadingRegisters());
  }
}
