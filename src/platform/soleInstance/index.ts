import type { SoleInstance } from './types';

/** A phone runs an app once. It starts in the same turn: the system asks for what it registers right after. */
export const soleInstance = { run: (start) => start() } satisfies SoleInstance;
