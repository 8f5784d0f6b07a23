import { call, select } from 'typed-redux-saga';
import type { updatePlanningMission } from '../../actions/saving';
import { getIsOpenPlan } from '../opening/openPlans';
import { sendOpenPlan } from './sendOpenPlan';

export function* doUpdatePlanningMission({
  payload: { missionId, ...request },
}: ReturnType<typeof updatePlanningMission>) {
  // The user may have opened another plan while the server's copy was fetched.
  if (yield* select(getIsOpenPlan, missionId)) yield* call(sendOpenPlan, request);
}
