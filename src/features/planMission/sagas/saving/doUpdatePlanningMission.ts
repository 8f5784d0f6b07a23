import { call, select } from 'typed-redux-saga';
import { getIsOpenPlan } from '@/features/missionSync/sagas/drafts/plans';
import type { updatePlanningMission } from '../../actions/saving';
import { sendOpenPlan } from './sendOpenPlan';

export function* doUpdatePlanningMission({
  payload: { missionId, ...request },
}: ReturnType<typeof updatePlanningMission>) {
  // The user may have left it for another while the server's copy was fetched.
  if (yield* select(getIsOpenPlan, missionId)) yield* call(sendOpenPlan, request);
}
