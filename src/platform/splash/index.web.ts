import type { Splash } from './types';

/** Does nothing: a browser has no launch picture. */
export const splash = { hide: async () => {} } satisfies Splash;
