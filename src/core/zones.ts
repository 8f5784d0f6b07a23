// All arithmetic with time zones. The plugin of dayjs for it gives "Invalid Date" in Hermes.
import { tzOffset } from '@date-fns/tz/tzOffset';
import dayjs from 'dayjs';
import utc from 'dayjs/plugin/utc';

dayjs.extend(utc);

/** Minutes by which the zone's clock is ahead of UTC; NaN for an unknown zone. A text without an offset is UTC. */
export const offsetAt = (instant: dayjs.ConfigType, zone: string) => tzOffset(zone, dayjs.utc(instant).toDate());

/** What the zone's clock shows. For `format()` only, without "Z". An unknown zone gives an invalid date. */
export const wallClock = (instant: dayjs.ConfigType, zone: string) =>
  dayjs.utc(instant).add(offsetAt(instant, zone), 'minute');

/** "2026-04-05T02:30" on the zone's clock; of a repeated hour the first, of a skipped one the hour after it. */
export const instantOf = (text: string, zone: string) => {
  const wall = dayjs.utc(text);
  const near = (days: number) => wall.subtract(offsetAt(wall.add(days, 'day'), zone), 'minute');
  return ([near(-1), near(1)].find((time) => wallClock(time, zone).isSame(wall)) ?? near(-1)).toDate();
};
