import { put, takeLatest } from 'typed-redux-saga';
import { navToAirspaceView } from '@/features/airspace/actions';
import { stopPlanMissionIsPreparingDraftData } from '@/features/asyncState/actions';
import { navToHistoricalFlightScreen } from '@/features/flightLogs/actions';
import { loadDraftData } from '@/features/planMission/actions/draft';
import { navToMissionPlanningView } from '@/features/planMission/actions/navigation';
import { navigate } from './service/navigation';

/** Answers what opens a screen that has not been built yet; a feature that arrives takes its lines away. */
export function* openPlaceholders() {
  yield* takeLatest(navToMissionPlanningView, () => navigate('planMission'));
  yield* takeLatest(navToAirspaceView, () => navigate('airspace'));
  yield* takeLatest(navToHistoricalFlightScreen, () => navigate('historicalFlight'));
  yield* takeLatest(loadDraftData, function* () {
    yield* put(stopPlanMissionIsPreparingDraftData());
  });
}
