import type { Locale } from './types';

export const locale = {
  languageTags: () => [...navigator.languages],
  timeZone: () => Intl.DateTimeFormat().resolvedOptions().timeZone,
} satisfies Locale;
