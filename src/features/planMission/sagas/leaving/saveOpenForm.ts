import { call, select } from 'typed-redux-saga';
import { toPlanId } from '@/features/missions/rules/moves';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { initiateSaveDraftToMissionResult } from '../../actions/saving';
import { isDraftSubmitted } from '../../rules/form/footer';
import { getNewMissionDetails } from '../../selectors';
import { doInitiateSaveDraftToMissionResult, holdOpenEdits } from '../saving/openPlan';

/**
 * Saves the open plan as the back button does, before another plan replaces it. Where the back button would ask first,
 * the edits are kept on the device.
 */
export function* saveOpenForm() {
  if (!(yield* select(getScreenIsInPlanning))) return;
  const isSubmitted = isDraftSubmitted(yield* select(getCurrentMissionLatestApprovalStatus));
  const held = yield* select(getMissionResultById, toPlanId(yield* select(getNewMissionDetails)));
  if (isSubmitted || held?.submittedElsewhere) yield* call(holdOpenEdits);
  else yield* call(doInitiateSaveDraftToMissionResult, initiateSaveDraftToMissionResult(true));
}
