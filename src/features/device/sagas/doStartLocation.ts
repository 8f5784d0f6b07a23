import type { EventChannel } from 'redux-saga';
import { call, put, race, select, take } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { sessionPart } from '@/core/session';
import { isLocationError, stopLocation } from '../actions';
import { getDeviceLocation } from '../selectors';
import { setupLocationListener } from './setupLocationListener';

const watch = sessionPart(() => ({ isRunning: false }));

type Positions = ReturnType<typeof setupLocationListener>;
type Item = Positions extends EventChannel<infer T> ? T : never;

function* storePositions(positions: Positions) {
  while (true) {
    const item: Item = yield* take(positions);
    const { position } = yield* select(getDeviceLocation);
    const found = isLocationError(item) ? undefined : item.payload.coordinates;
    if (found?.latitude !== position?.latitude || found?.longitude !== position?.longitude) yield* put(item);
  }
}

/** Keeps the stored position up to date until `stopLocation`. Does nothing if that is already being done. */
export function* doStartLocation() {
  const own = watch();
  if (own.isRunning) return;
  const positions = setupLocationListener();
  own.isRunning = true;
  try {
    yield* race([call(storePositions, positions), take(stopLocation)]);
  } catch (failure) {
    logException(failure, 'Getting location information from channel');
  } finally {
    positions.close();
    own.isRunning = false;
  }
}
