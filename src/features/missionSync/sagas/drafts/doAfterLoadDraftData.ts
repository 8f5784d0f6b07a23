import { call, put } from 'typed-redux-saga';
import { refreshAirspaceJurisdiction } from '@/features/airspace/sagas/refreshAirspaceJurisdiction';
import { type loadDraftData, updateLoadingDraftForPlanningStatus } from '@/features/planMission/actions/draft';
import { navToMissionPlanningView } from '@/features/planMission/actions/navigation';

export function* doAfterLoadDraftData({ payload: { missionResult, noRedirect } }: ReturnType<typeof loadDraftData>) {
  if (!noRedirect) {
    yield* call(refreshAirspaceJurisdiction, missionResult.id);
    yield* put(navToMissionPlanningView());
  }
  yield* put(updateLoadingDraftForPlanningStatus(false));
}
