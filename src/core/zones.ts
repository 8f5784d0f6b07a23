// All calculations with time zones are in this file. The plugin of dayjs for them gives "Invalid Date" in Hermes.
import { tzOffset } from '@date-fns/tz/tzOffset';
import dayjs from 'dayjs';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);

/** Minutes by which the zone's clock is ahead of UTC; NaN for an unknown zone. A text without an offset is UTC. */
export const offsetAt = (instant: dayjs.ConfigType, zone: string) => tzOffset(zone, dayjs.utc(instant).toDate());

/** The local time in the zone, for `format()` only, and without "Z". An unknown zone gives an invalid date. */
export const wallClock = (instant: dayjs.ConfigType, zone: string) =>
  dayjs.utc(instant).add(offsetAt(instant, zone), 'minute');

/**
 * The instant of a local time such as "2026-04-05T02:30". If that time occurs twice, the first one counts. If the
 * clocks skip it, the instant is an hour later.
 */
export const instantOf = (text: string, zone: string) => {
  const wall = dayjs.utc(text);
  const near = (days: number) => wall.subtract(offsetAt(wall.add(days, 'day'), zone), 'minute');
  return ([near(-1), near(1)].find((time) => wallClock(time, zone).isSame(wall)) ?? near(-1)).toDate();
};
