import type { SoleInstance } from './types';

/**
 * A phone runs an app only once. `start` runs immediately, because the system needs what it registers right
 * afterwards.
 */
export const soleInstance = { run: (start) => start() } satisfies SoleInstance;
