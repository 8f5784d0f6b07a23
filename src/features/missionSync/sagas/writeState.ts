import { call } from 'typed-redux-saga';
import { app } from '@/core/app';
import { logException } from '@/core/logging';

/**
 * What leaves the device has been written to it first, so that an app that is ended meanwhile knows what it may have sent.
 * A device that cannot write sends all the same.
 */
export function* writeState() {
  try {
    yield* call(app.flush);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:writeState');
  }
}
