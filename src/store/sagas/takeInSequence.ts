import type { Action, UnknownAction } from '@reduxjs/toolkit';
import { buffers } from 'redux-saga';
import { actionChannel, call, fork, take } from 'typed-redux-saga';
import { logException } from '@/core/logging';

type Worker<A, Extra extends unknown[]> = (action: A, ...extra: Extra) => Generator;

/**
 * Handles matching actions strictly one at a time, in the order in which they arrived. None is dropped, also when the
 * one before it fails.
 */
export const takeInSequence = <A extends Action = UnknownAction, Extra extends unknown[] = []>(
  pattern: string | string[],
  worker: Worker<A, Extra>,
  ...extra: Extra
) =>
  fork(function* () {
    const waiting = yield* actionChannel<A>(pattern, buffers.expanding<A>());
    try {
      while (true) {
        const action = yield* take(waiting);
        try {
          yield* call(worker, action, ...extra);
        } catch (failure) {
          yield* call(logException, failure, `SAGA:${action.type}`);
        }
      }
    } finally {
      waiting.close();
    }
  });
