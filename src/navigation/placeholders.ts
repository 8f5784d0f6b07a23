import { takeLatest } from 'typed-redux-saga';
import { navToHistoricalFlightScreen } from '@/features/flightLogs/actions';
import { navigate } from './service/navigation';

/** Answers what opens a screen that has not been built yet; a feature that arrives takes its lines away. */
export function* openPlaceholders() {
  yield* takeLatest(navToHistoricalFlightScreen, () => navigate('historicalFlight'));
}
