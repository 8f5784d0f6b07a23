type Moment = string | null | undefined;

export const divideTime = (seconds: number) => {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor(seconds / 60);
  return { hours, minutes: minutes - 60 * hours, seconds: seconds - 60 * minutes };
};

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** HH:MM:SS, under an hour MM:SS. */
export const renderFormattedTime = (duration: number | null | undefined): string => {
  if (!duration) return '';
  const { hours, minutes, seconds } = divideTime(duration);
  return (hours ? [hours, minutes, seconds] : [minutes, seconds]).map(twoDigits).join(':');
};

/** Whole seconds between two ISO 8601 texts; 0 if the clock was set back to before the start. */
export const calcFlightTime = (startTime: Moment, endTime: Moment): number =>
  startTime && endTime ? Math.max(Math.floor((Date.parse(endTime) - Date.parse(startTime)) / 1000), 0) || 0 : 0;

export const getFormattedTime = (startTime: Moment, endTime: Moment) =>
  renderFormattedTime(calcFlightTime(startTime, endTime));

type Flight = { manualDuration?: number | null; startTime?: Moment; endTime?: Moment };
export const getCurrentFlightDurationInNumber = ({ manualDuration, startTime, endTime }: Flight): number =>
  manualDuration || calcFlightTime(startTime, endTime);

/** One part of a duration input. */
export const numberToString = (value: number, withLeadingZero = true): string => {
  const shown = String(Math.max(value, 0));
  return withLeadingZero ? shown.padStart(2, '0') : shown;
};

/** Duration inputs hold six digits: hours, minutes, seconds. */
export const fillZeroToDurationString = (digits: string) => digits.padStart(6, '0');
