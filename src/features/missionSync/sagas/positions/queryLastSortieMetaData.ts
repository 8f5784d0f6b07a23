import { call } from 'typed-redux-saga';
import { getLocationPromise } from '@/features/device/service/geolocation';
import type { GeolocationState } from '@/features/device/types';
import type { endSortie } from '@/features/missionDetails/actions/flights';
import { getSortieMetaData } from '../../rules/getSortieMetaData';
import { getCurrentFlightStart, storeSortieSample } from './storeSortieSample';

const locate = () => getLocationPromise().catch((): Partial<GeolocationState> => ({}));

/** Stores the device's position at the end of a flight, if it is known. */
export function* queryLastSortieMetaData({ payload: { missionId } }: ReturnType<typeof endSortie>) {
  const startTime = yield* call(getCurrentFlightStart, missionId);
  const { gpsEnabled, hasValidLocation, position } = yield* call(locate);
  if (gpsEnabled && hasValidLocation && position)
    yield* call(storeSortieSample, missionId, startTime, getSortieMetaData(position));
}
