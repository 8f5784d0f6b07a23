import type { FontScaling } from './types';

/** A browser scales its whole page. */
export const fontScaling = { disable: () => {} } satisfies FontScaling;
