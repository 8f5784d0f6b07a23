import { withLogoutRace } from './withLogoutRace';
import { worker } from './worker';

/** A `worker` that does not outlive its user. */
export const userWorker: typeof worker = (name, handler, options) => worker(name, withLogoutRace(handler), options);
