import { getCalendars, getLocales } from 'expo-localization';
import type { Locale } from './types';

export const locale = {
  languageTags: () => getLocales().map(({ languageTag }) => languageTag),
  timeZone: () => getCalendars()[0].timeZone ?? 'UTC',
} satisfies Locale;
