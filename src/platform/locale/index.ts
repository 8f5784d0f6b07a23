import { getCalendars, getLocales } from 'expo-localization';
import type { Locale } from './types';

export const locale = {
  languageTags: () => getLocales().map(({ languageTag }) => languageTag),
  decimalSeparator: () => getLocales()[0].decimalSeparator ?? '.',
  timeZone: () => getCalendars()[0].timeZone ?? 'UTC',
} satisfies Locale;
