import { call, select } from 'typed-redux-saga';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { initiateSaveDraftToMissionResult } from '../../actions/saving';
import { isDraftSubmitted } from '../../rules/form/footer';
import { doInitiateSaveDraftToMissionResult, holdOpenEdits } from '../saving/openPlan';

/**
 * As Back does, before another plan takes the place of the open one. A draft that waits for its approval is changed by Back
 * alone.
 */
export function* saveOpenForm() {
  if (!(yield* select(getScreenIsInPlanning))) return;
  const isSubmitted = isDraftSubmitted(yield* select(getCurrentMissionLatestApprovalStatus));
  if (isSubmitted) yield* call(holdOpenEdits);
  else yield* call(doInitiateSaveDraftToMissionResult, initiateSaveDraftToMissionResult(true));
}
