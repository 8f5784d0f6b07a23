import type { SunsetAndRise } from '@/features/airspace/types';
import { TimeOfDay } from '@/features/missions/types';

const DAY = 24 * 60 * 60 * 1000;

export const hasSunTimes = (sun?: SunsetAndRise | null): sun is Required<Omit<SunsetAndRise, 'results'>> =>
  Boolean(sun?.sunrise && sun.sunset && sun.civilTwilightStart && sun.civilTwilightEnd);

/**
 * The time of day at an instant. The sun's times may be from an earlier day, as they hardly change from one day to the
 * next. Without them it counts as day.
 */
export const computeTimeOfDay = (instant: string, sun?: SunsetAndRise | null): TimeOfDay => {
  if (!hasSunTimes(sun)) return TimeOfDay.DAY;
  const { sunrise, sunset, civilTwilightStart, civilTwilightEnd } = sun;
  const now = Date.parse(instant);
  const time = now - Math.floor((now - Date.parse(civilTwilightStart)) / DAY) * DAY;
  if (Date.parse(sunrise) <= time && time < Date.parse(sunset)) return TimeOfDay.DAY;
  const isLight = Date.parse(civilTwilightStart) <= time && time <= Date.parse(civilTwilightEnd);
  return isLight ? TimeOfDay.DAY_NIGHT : TimeOfDay.NIGHT;
};
