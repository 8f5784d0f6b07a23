import { divideTime } from '@/core/durations';

/** How long a mission is planned to take. */
export const secondToHourMinute = (seconds: number | null | undefined) => {
  const { hours, minutes } = divideTime(Math.max(seconds || 0, 0));
  return { hour: hours, minute: minutes };
};
