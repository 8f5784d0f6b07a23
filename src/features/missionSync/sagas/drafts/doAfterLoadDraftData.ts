import { call, put, select } from 'typed-redux-saga';
import { refreshAirspaceJurisdiction } from '@/features/airspace/sagas/refreshAirspaceJurisdiction';
import { stopPlanMissionIsPreparingDraftData } from '@/features/asyncState/actions';
import { toPlanId } from '@/features/missions/rules/moves';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type loadDraftData, updateLoadingDraftForPlanningStatus } from '@/features/planMission/actions/draft';
import { navToMissionPlanningView } from '@/features/planMission/actions/navigation';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { getIsFormAwaited } from './plans';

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
