import { divideTime } from '@/core/durations';

/** Splits a planned duration into hours and minutes. */
export const secondToHourMinute = (seconds: number | null | undefined) => {
  const { hours, minutes } = divideTime(Math.max(seconds || 0, 0));
  return { hour: hours, minute: minutes };
};
