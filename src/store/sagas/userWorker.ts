import { mapValues } from 'es-toolkit';
import { withLogoutRace } from './withLogoutRace';
import { worker } from './worker';

/** A `worker` that does not outlive its user. */
export const userWorker: typeof worker = (named, options) =>
  worker(
    mapValues(named, (handler) => withLogoutRace(handler)),
    options,
  );
