import { call, put, select } from 'typed-redux-saga';
import { refreshAirspaceJurisdiction } from '@/features/airspace/sagas/refreshAirspaceJurisdiction';
import { stopPlanMissionIsPreparingDraftData } from '@/features/asyncState/actions';
import { toPlanId } from '@/features/missions/rules/moves';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type loadDraftData, updateLoadingDraftForPlanningStatus } from '../../actions/draft';
import { navToMissionPlanningView } from '../../actions/navigation';
import { getNewMissionDetails } from '../../selectors';
import { getIsFormAwaited } from './openPlans';

export function* doAfterLoadDraftData({ payload: { missionResult, noRedirect } }: ReturnType<typeof loadDraftData>) {
  if (!noRedirect) {
    const planId = toPlanId(yield* select(getNewMissionDetails));
    const selectedId = yield* select(getCurrentMissionId);
    yield* call(refreshAirspaceJurisdiction, missionResult.id);
    if (yield* select(getIsFormAwaited, planId, selectedId)) yield* put(navToMissionPlanningView());
    else yield* put(stopPlanMissionIsPreparingDraftData());
  }
  yield* put(updateLoadingDraftForPlanningStatus(false));
}
