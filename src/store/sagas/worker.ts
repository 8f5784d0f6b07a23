import type { UnknownAction } from '@reduxjs/toolkit';
import { call, put } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { handleErrorCode } from './handleErrorCode';

type Options = {
  /** What its failures are reported under, where that is not its name. */
  context?: string;
  /** Put when the handler ends, however it ends: clears its loading flag. */
  done?: UnknownAction;
  /** What else a failure asks for, such as a mark that the user sees. */
  failed?: (failure: unknown) => Generator;
};

/** One handler, as in `{ doShowMission }`: a release build keeps this name, but not the function's own. */
type Named<Args extends unknown[]> = { [name: string]: (...args: Args) => Generator };

/**
 * A handler of a watcher that keeps its failures to itself: they are reported under its name and never reach the
 * watcher, where they would silence every other handler.
 */
export const worker = <Args extends unknown[]>(named: Named<Args>, options: Options = {}) => {
  const [[name, handler]] = Object.entries(named) as [[string, Named<Args>[string]]];
  const { context = `SAGA:${name}`, done, failed } = options;
  return function* (...args: Args) {
    try {
      yield* call(handler, ...args);
    } catch (failure) {
      yield* call(logException, failure, context);
      if (failed) yield* call(failed, failure);
      yield* call(handleErrorCode, failure);
    } finally {
      if (done) yield* put(done);
    }
  };
};
