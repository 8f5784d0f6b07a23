import type { Position } from 'geojson';
import type { SunsetAndRise } from '@/features/airspace/types';
import { TimeOfDay } from '@/features/missions/types';

const DAY = 24 * 60 * 60 * 1000;
const RADIANS = Math.PI / 180;
const { sin, cos } = Math;

/** The sun's height above the horizon in degrees, by the short formula of the astronomical almanacs. */
const getSunHeight = (time: number, [longitude = 0, latitude = 0]: Position): number => {
  const days = (time - Date.UTC(2000, 0, 1, 12)) / DAY;
  const anomaly = (357.529 + 0.98560028 * days) * RADIANS;
  const onEcliptic = (280.459 + 0.98564736 * days + 1.915 * sin(anomaly) + 0.02 * sin(2 * anomaly)) * RADIANS;
  const tilt = 23.438 * RADIANS;
  const declination = Math.asin(sin(tilt) * sin(onEcliptic));
  const ascension = Math.atan2(cos(tilt) * sin(onEcliptic), cos(onEcliptic));
  const hourAngle = (280.461 + 360.9856474 * days + longitude) * RADIANS - ascension;
  const north = latitude * RADIANS;
  return Math.asin(sin(north) * sin(declination) + cos(north) * cos(declination) * cos(hourAngle)) / RADIANS;
};

/** With its upper edge on the horizon the sun rises or sets; six degrees below it civil twilight begins or ends. */
const judgeByHeight = (height: number): TimeOfDay => {
  if (height < -6) return TimeOfDay.NIGHT;
  return height < -0.833 ? TimeOfDay.DAY_NIGHT : TimeOfDay.DAY;
};

export const hasSunTimes = (sun?: SunsetAndRise | null): sun is Required<Omit<SunsetAndRise, 'results'>> =>
  Boolean(sun?.sunrise && sun.sunset && sun.civilTwilightStart && sun.civilTwilightEnd);

/**
 * The sun's times may be those of an earlier day: they hardly change from one to the next. While no checker has told any
 * the place decides, and without one it counts as day.
 */
export const computeTimeOfDay = (
  instant: string | number,
  sun?: SunsetAndRise | null,
  place?: Position | null,
): TimeOfDay => {
  const now = new Date(instant).getTime();
  if (!hasSunTimes(sun)) return place ? judgeByHeight(getSunHeight(now, place)) : TimeOfDay.DAY;
  const { sunrise, sunset, civilTwilightStart, civilTwilightEnd } = sun;
  const time = now - Math.floor((now - Date.parse(civilTwilightStart)) / DAY) * DAY;
  if (Date.parse(sunrise) <= time && time < Date.parse(sunset)) return TimeOfDay.DAY;
  const isLight = Date.parse(civilTwilightStart) <= time && time <= Date.parse(civilTwilightEnd);
  return isLight ? TimeOfDay.DAY_NIGHT : TimeOfDay.NIGHT;
};
