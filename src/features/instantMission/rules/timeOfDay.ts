import type { SunsetAndRise } from '@/features/airspace/types';
import { TimeOfDay } from '@/features/missions/types';

export const computeTimeOfDay = (instant: string, sun?: SunsetAndRise | null): TimeOfDay => {
  const { sunrise, sunset, civilTwilightStart, civilTwilightEnd } = sun ?? {};
  if (!sunrise || !sunset || !civilTwilightStart || !civilTwilightEnd) return TimeOfDay.DAY;
  const time = Date.parse(instant);
  if (Date.parse(sunrise) <= time && time < Date.parse(sunset)) return TimeOfDay.DAY;
  const isLight = Date.parse(civilTwilightStart) <= time && time <= Date.parse(civilTwilightEnd);
  return isLight ? TimeOfDay.DAY_NIGHT : TimeOfDay.NIGHT;
};
