import { call, put, select } from 'typed-redux-saga';
import { findEntry } from '@/features/sortie/rules/choices';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { getCurrentRoute, navigate } from '@/navigation/service/navigation';
import { loadAmendFlightDetails, type navToAmendFlightRecordsScreen } from '../actions';

export function* doNavToAmendFlightRecordsScreen({ payload }: ReturnType<typeof navToAmendFlightRecordsScreen>) {
  // A double tap must not open two screens: they share one buffer, which is empty after the first has been saved.
  if (getCurrentRoute()?.name === 'amendment') return;
  const { flight } = payload;
  const { unlistedPersonnel, unlistedRpas, unlistedBatterySets } = yield* select(getFlightResources);
  yield* put(
    loadAmendFlightDetails(
      flight,
      findEntry(unlistedPersonnel, flight.unlistedPilotId),
      findEntry(unlistedRpas, flight.unlistedRpaId),
      findEntry(unlistedBatterySets, flight.unlistedBatterySetId),
    ),
  );
  yield* call(() => navigate('amendment', payload));
}
