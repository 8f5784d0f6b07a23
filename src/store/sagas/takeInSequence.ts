import type { Action, UnknownAction } from '@reduxjs/toolkit';
import { buffers } from 'redux-saga';
import { actionChannel, call, fork, take } from 'typed-redux-saga';

type Worker<A, Extra extends unknown[]> = (action: A, ...extra: Extra) => Generator;

/** Handles matching actions strictly one at a time, in the order in which they arrived; none is dropped. */
export const takeInSequence = <A extends Action = UnknownAction, Extra extends unknown[] = []>(
  pattern: string | string[],
  worker: Worker<A, Extra>,
  ...extra: Extra
) =>
  fork(function* () {
    const waiting = yield* actionChannel<A>(pattern, buffers.expanding<A>());
    try {
      while (true) yield* call(worker, yield* take(waiting), ...extra);
    } finally {
      waiting.close();
    }
  });
