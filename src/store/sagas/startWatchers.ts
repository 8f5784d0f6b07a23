import { call, delay, fork } from 'typed-redux-saga';
import { logException } from '@/core/logging';

export type Watcher = () => Generator;

/** Milliseconds before a watcher that has failed at once is restarted, so that it does not keep the device busy. */
const RESTART_DELAY = 1000;

/** Runs one watcher. If it fails, the failure is reported and the watcher starts again. */
function* keepRunning(name: string, watcher: Watcher) {
  while (true) {
    const began = Date.now();
    try {
      yield* call(watcher);
      return;
    } catch (failure) {
      yield* call(logException, failure, `SAGA:${name}`);
      if (Date.now() - began < RESTART_DELAY) yield* delay(RESTART_DELAY);
    }
  }
}

/** Starts the watchers in the given order. A failure is reported under the watcher's name. */
export function* startWatchers(watchers: { [name: string]: Watcher }) {
  for (const [name, watcher] of Object.entries(watchers)) yield* fork(keepRunning, name, watcher);
}
