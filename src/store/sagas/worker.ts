import type { UnknownAction } from '@reduxjs/toolkit';
import { call, put } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { handleErrorCode } from './handleErrorCode';

type Options = {
  /** The name under which failures are reported, if it is not the handler's own. */
  context?: string;
  /** Dispatched when the handler has ended or failed, to remove its loading flag. */
  done?: UnknownAction;
  /** Runs after a failure, for example to set a mark that the user sees. */
  failed?: (failure: unknown) => Generator;
};

/**
 * One handler with its name as the key, as in `{ doShowMission }`. Release builds do not keep the names of functions.
 */
type Named<Args extends unknown[]> = { [name: string]: (...args: Args) => Generator };

/**
 * Makes a handler for a watcher. Its failures are reported under its name and never reach the watcher, where they
 * would stop every other handler.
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
