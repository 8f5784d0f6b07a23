import { call, race, take } from 'typed-redux-saga';
import { isLocationError } from '../../device/actions';
import { abortSortie, endSortie, skipSortie, type startSortie } from '../../missionDetails/actions/flights';
import { setupRegularPositionListener } from './setupRegularPositionListener';
import { getCurrentFlightStart, storeSortieSample } from './storeSortieSample';

/** Notes where the device is while a flight lasts. */
export function* queryRegularSortieMetaData({ payload: { missionId } }: ReturnType<typeof startSortie>) {
  const startTime = yield* call(getCurrentFlightStart, missionId);
  const positions = yield* call(setupRegularPositionListener);
  try {
    while (true) {
      const { sample } = yield* race({
        sample: take(positions),
        isOver: take([endSortie.type, abortSortie.type, skipSortie.type]),
      });
      if (!sample) return;
      if (!isLocationError(sample)) yield* call(storeSortieSample, missionId, startTime, sample);
    }
  } finally {
    positions.close();
  }
}
