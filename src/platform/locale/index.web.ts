import type { Locale } from './types';

export const locale = {
  languageTags: () => [...navigator.languages],
  decimalSeparator: () => (1.1).toLocaleString(navigator.language).charAt(1),
  timeZone: () => Intl.DateTimeFormat().resolvedOptions().timeZone,
} satisfies Locale;
