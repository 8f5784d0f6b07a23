import { call, put, select } from 'typed-redux-saga';
import { findEntry } from '@/features/sortie/rules/choices';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { navigate } from '@/navigation/service/navigation';
import { loadAmendFlightDetails, type navToAmendFlightRecordsScreen } from '../actions';

export function* doNavToAmendFlightRecordsScreen({ payload }: ReturnType<typeof navToAmendFlightRecordsScreen>) {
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
