import { calcFlightTime, divideTime, fillZeroToDurationString } from '@/core/durations';
import type { FlightDuration } from '@/features/flightRecords/types';
import type { Sortie } from '@/features/missions/types';

const MOST_DIGITS = 6;

/** Returns the typed digits after a key of the duration keypad was pressed. */
export const typeDurationKey = (digits: string, key: string): string => {
  if (key === 'AC') return '';
  if (key === 'B') return digits.slice(0, -1);
  return digits.length < MOST_DIGITS ? digits + key : digits;
};

/** Digits are read from the right; minutes and seconds may be up to 99. */
export const readDurationDigits = (digits: string): FlightDuration => {
  const pair = (start: number) => Number(fillZeroToDurationString(digits).slice(start, start + 2));
  return { hours: pair(0), minutes: pair(2), seconds: pair(4) };
};

export const toSeconds = ({ hours, minutes, seconds }: FlightDuration): number => hours * 3600 + minutes * 60 + seconds;

/** The flight's duration. One that was set by hand counts first, even if it is 0. */
export const getDuration = ({ manualDuration, startTime, endTime }: Sortie): FlightDuration =>
  divideTime(manualDuration ?? calcFlightTime(startTime, endTime));
