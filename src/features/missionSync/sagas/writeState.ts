import { call } from 'typed-redux-saga';
import { app } from '@/core/app';
import { logException } from '@/core/logging';

/**
 * Writes the state to the device before a request is sent. If the app ends in the meantime, it still knows what it may
 * have sent. If the write fails, the request is sent all the same.
 */
export function* writeState() {
  try {
    yield* call(app.flush);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:writeState');
  }
}
