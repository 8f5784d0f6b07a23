import type { Splash } from './types';

/** A browser shows the page as it comes. */
export const splash = { hide: async () => {} } satisfies Splash;
