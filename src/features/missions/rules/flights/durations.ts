import { getCurrentFlightDurationInNumber, renderFormattedTime } from '@/core/durations';
import type { Sortie } from '../../types';

/** HH:MM:SS, under an hour MM:SS. */
export const millisecondToHMS = (milliseconds: number): string =>
  renderFormattedTime(Math.max(0, Math.floor(milliseconds / 1000))) || '00:00';

type Time = string | null | undefined;
const toMilliseconds = (time: Time) => Date.parse(time ?? new Date().toISOString());

/** A missing time counts as the present time. */
export const calcDuration = (startTime: Time, endTime: Time): string => {
  const duration = toMilliseconds(endTime) - toMilliseconds(startTime);
  return Number.isNaN(duration) ? 'Invalid' : millisecondToHMS(duration);
};

/** Empty until the flight has landed. */
export const formatFlightDuration = (sortie: Sortie): string =>
  renderFormattedTime(getCurrentFlightDurationInNumber(sortie)) || (sortie.endTime ? millisecondToHMS(0) : '');
