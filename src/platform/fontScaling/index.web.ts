import type { FontScaling } from './types';

/** Does nothing: a browser scales its whole page. */
export const fontScaling = { disable: () => {} } satisfies FontScaling;
