import { mapValues } from 'es-toolkit';
import { withLogoutRace } from './withLogoutRace';
import { worker } from './worker';

/** A `worker` that is cancelled when the user logs out or another one signs in. */
export const userWorker: typeof worker = (named, options) =>
  worker(
    mapValues(named, (handler) => withLogoutRace(handler)),
    options,
  );
