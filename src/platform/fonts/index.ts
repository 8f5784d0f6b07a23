import type { Fonts } from './types';

// The build adds the fonts to the app: see the plugin "expo-font" in app.config.ts.
export const fonts = { load: async () => {} } satisfies Fonts;
