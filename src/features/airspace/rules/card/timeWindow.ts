import dayjs from 'dayjs';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import type { AirspaceCheckParameters } from '../../types';
import { toCheckTime } from '../window';

export type TimeWindow = { startTime: string; endTime: string };

export const secondsOf = ({ startTime, endTime }: TimeWindow) => dayjs(endTime).diff(startTime, 'second');

export const windowFromNow = (hours: number): TimeWindow => {
  const now = Date.now();
  return { startTime: toCheckTime(now), endTime: toCheckTime(now + hours * SECONDS_IN_AN_HOUR * 1000) };
};

export const isValidWindow = (window: TimeWindow) => {
  const seconds = secondsOf(window);
  return seconds > 0 && seconds < 24 * SECONDS_IN_AN_HOUR;
};

/** The hours of the chosen "Next" option. Null if the window has another length, as in a plan's check. */
export const getChosenHours = ({ startTime, endTime, duration }: Partial<AirspaceCheckParameters> = {}) =>
  startTime && endTime && secondsOf({ startTime, endTime }) !== (duration ?? 0) * SECONDS_IN_AN_HOUR ? null : duration;

export const toWholeSeconds = (picked: Date) => dayjs(picked).millisecond(0).toISOString();
