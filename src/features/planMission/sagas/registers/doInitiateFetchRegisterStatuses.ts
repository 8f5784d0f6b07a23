import { all, call, delay, put, race, select, take } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { startPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { renewWhatIsDue } from '@/features/login/sagas/tokenTimer';
import { clearOrgRegisterStatuses, type initiateFetchRegisterStatuses } from '../../actions/registers';
import { toRegisterFetchParams } from '../../rules/registerFetch';
import {
  getCurrentPlanningDetails,
  getNewMissionDetails,
  getPilotQuestion,
  getRegistersForSelectedOrg,
} from '../../selectors';
import { type RegisterFetchOptions, type RegisterFetchParams, RegisterFetchScope } from '../../types';
import {
  doGetPersonnelMissionRegisterStatuses,
  doGetPersonnelRegisterStatuses,
  doGetRpaRegisterStatuses,
} from './fetchStatuses';

/** Milliseconds within which several requests lead to a single fetch. */
const BURST = 450;

function* resolveRegisterFetchParams(options: RegisterFetchOptions) {
  if (!(yield* select(getNetworkConnected))) return null;
  const details = yield* select(getCurrentPlanningDetails);
  const draft = yield* select(getNewMissionDetails);
  const held = yield* select(getRegistersForSelectedOrg);
  return toRegisterFetchParams({ details, draft, held }, options);
}

function* dispatchRegisterFetches(scope: RegisterFetchScope, params: RegisterFetchParams) {
  // These calls are not repeated with a new token. After hours in the background the open form may ask before the
  // token has been renewed, so renew it first.
  yield* all([delay(BURST), call(renewWhatIsDue)]);
  const rpas = call(doGetRpaRegisterStatuses, { ...params, rpaIds: params.unfetchedRpaIds });
  const personnel = call(doGetPersonnelRegisterStatuses, params);
  const mission = call(
    doGetPersonnelMissionRegisterStatuses,
    { ...params, rpaIds: params.selectedRpaIds },
    getPilotQuestion,
  );
  const fetches = {
    [RegisterFetchScope.ALL]: [rpas, personnel, mission],
    [RegisterFetchScope.RPA_AND_PERSONNEL]: [rpas, personnel],
    [RegisterFetchScope.PERSONNEL_MISSION]: [mission],
    [RegisterFetchScope.RPA]: [rpas],
    [RegisterFetchScope.PERSONNEL]: [personnel],
  }[scope];
  if (!fetches) throw new AerowyndError(`Unhandled RegisterFetchScope: ${scope}`);
  yield* all(fetches);
}

export function* doInitiateFetchRegisterStatuses({ payload }: ReturnType<typeof initiateFetchRegisterStatuses>) {
  yield* put(startPlanMissionLoadingRegisters());
  const params = yield* call(resolveRegisterFetchParams, payload);
  if (!params) return;
  // Stops if the statuses are cleared, so that a late answer does not bring them back.
  yield* race([
    call(dispatchRegisterFetches, payload.scope ?? RegisterFetchScope.ALL, params),
    take(clearOrgRegisterStatuses),
  ]);
}
