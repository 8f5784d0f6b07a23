import { call, put, select } from 'typed-redux-saga';
import { startPlanMissionLoadingRegisters, stopPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { toRegisterFetchParams } from '../../rules/registerFetch';
import { getPlanningDetailsOfPlan } from '../../selectors';
import { type NewMissionDetails, RegisterFetchScope } from '../../types';
import { doClearOrgRegisters } from '../registers/doClearOrgRegisters';
import { dispatchRegisterFetches } from '../registers/doInitiateFetchRegisterStatuses';

/** Of all RPAs and the plan's pilots. A workflow without authorities has no registers. */
export function* renewRegisters(draft: NewMissionDetails) {
  const details = (yield* select(getPlanningDetailsOfPlan, draft)) ?? null;
  const rpaIds = details?.aircrafts.map(({ id }) => id);
  const params = toRegisterFetchParams({ details, draft, held: null }, { rpaIds, forceRefetch: true });
  if (!params) {
    yield* call(doClearOrgRegisters);
    return;
  }
  yield* put(startPlanMissionLoadingRegisters());
  try {
    yield* call(dispatchRegisterFetches, RegisterFetchScope.ALL, params);
  } finally {
    yield* put(stopPlanMissionLoadingRegisters());
  }
}
