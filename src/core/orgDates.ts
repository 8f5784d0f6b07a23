import dayjs from 'dayjs';
import { locale } from '@/platform/locale';
import { getDefaultTimezone } from './general';
import { zoneAbbreviation } from './zoneAbbreviations';
import { offsetAt, wallClock } from './zones';

export type DateFormats = { dateFormat: string; dateTimeFormat: string; timeFormat: string };
/** A text without an offset is UTC. */
export type Instant = string | number | Date | null | undefined;
type LabelStrategy = 'none' | 'iana-name' | 'utc-offset' | 'abbreviation';

export const FORMAT_FALLBACK_STRATEGY = 'iso-neutral' as 'iso-neutral' | 'device-locale';
export const TIMEZONE_ABBR_STRATEGY = 'abbreviation' as LabelStrategy;

/** Shown in place of a missing or invalid value. */
export const NOT_AVAILABLE = '—';

export const ISO_NEUTRAL_DATE_FORMATS: Readonly<DateFormats> = Object.freeze({
  dateFormat: 'YYYY-MM-DD',
  dateTimeFormat: 'YYYY-MM-DD HH:mm',
  timeFormat: 'HH:mm',
});

const deriveFromLocale = (): Readonly<DateFormats> => {
  const tag = locale.languageTags()[0] ?? 'en';
  // Read from a sample date whose numbers all differ: phones do not name the parts of a date reliably.
  const writeSample = (options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(tag, { ...options, calendar: 'gregory', numberingSystem: 'latn' }).format(
      new Date(2033, 10, 22, 15),
    );
  const date = writeSample({ year: 'numeric', month: 'numeric', day: 'numeric' });
  const [, first = '', separator = '/'] = /(\d+)[^\d./-]*([./-])?/.exec(date) ?? [];
  const order = { 2033: ['YYYY', 'MM', 'DD'], 11: ['MM', 'DD', 'YYYY'] }[first] ?? ['DD', 'MM', 'YYYY'];
  const dateFormat = order.join(separator);
  const timeFormat = writeSample({ hour: 'numeric' }).includes('15') ? 'HH:mm' : 'hh:mm A';
  return Object.freeze({ dateFormat, dateTimeFormat: `${dateFormat} ${timeFormat}`, timeFormat });
};

let deviceFormats: Readonly<DateFormats> | undefined;
export const getDeviceLocaleDateFormats = (): Readonly<DateFormats> => {
  try {
    deviceFormats ??= deriveFromLocale();
    return deviceFormats;
  } catch {
    return ISO_NEUTRAL_DATE_FORMATS;
  }
};

export const getFallbackDateFormats = (): Readonly<DateFormats> =>
  FORMAT_FALLBACK_STRATEGY === 'device-locale' ? getDeviceLocaleDateFormats() : ISO_NEUTRAL_DATE_FORMATS;

const utcOffsetLabel = (offset: number): string => {
  const minutes = Math.abs(offset) % 60;
  const hours = Math.floor(Math.abs(offset) / 60);
  return `UTC${offset < 0 ? '-' : '+'}${hours}${minutes ? `:${String(minutes).padStart(2, '0')}` : ''}`;
};

// The latest result is kept: looking up a time zone is slow, and a list asks for the same one in every row.
let latest = { key: '', standard: 0 };

const standardOffset = (timeZone: string, year: number): number => {
  const key = `${timeZone} ${year}`;
  if (latest.key !== key) {
    const [january, july] = [offsetAt(`${year}-01-15`, timeZone), offsetAt(`${year}-07-15`, timeZone)];
    latest = { key, standard: Math.min(january, july) };
  }
  return latest.standard;
};

/** The label of the time zone at that instant, with a space in front. */
export const getTimezoneLabel = (
  timeZone: string,
  strategy = TIMEZONE_ABBR_STRATEGY,
  instant: Instant = Date.now(),
): string => {
  if (strategy === 'none') return '';
  if (strategy === 'iana-name') return ` ${timeZone}`;
  const offset = offsetAt(instant, timeZone);
  if (Number.isNaN(offset)) return '';
  if (strategy === 'utc-offset') return ` ${utcOffsetLabel(offset)}`;
  const isSummerTime = offset > standardOffset(timeZone, dayjs.utc(instant).year());
  return ` ${zoneAbbreviation(timeZone, isSummerTime) ?? utcOffsetLabel(offset)}`;
};

const write = (
  instants: Instant[],
  format: keyof DateFormats,
  formats: Partial<DateFormats> = getFallbackDateFormats(),
  timeZone = getDefaultTimezone(),
): string => {
  const clocks = instants.map((instant) => wallClock(instant ?? null, timeZone));
  if (!clocks.every((clock) => clock.isValid())) return NOT_AVAILABLE; // also in a zone that this device does not know
  const pattern = formats[format] || getFallbackDateFormats()[format];
  const labels = instants.map((instant) =>
    format === 'dateFormat' ? '' : getTimezoneLabel(timeZone, TIMEZONE_ABBR_STRATEGY, instant),
  );
  // If the clocks change within the range, both labels are shown.
  return clocks
    .map((clock, place) => clock.format(pattern) + (labels[place] === labels[place + 1] ? '' : labels[place]))
    .join(' - ');
};

export const formatOrgDate = (instant: Instant, formats?: Partial<DateFormats>, timeZone?: string) =>
  write([instant], 'dateFormat', formats, timeZone);

export const formatOrgTime = (instant: Instant, formats?: Partial<DateFormats>, timeZone?: string) =>
  write([instant], 'timeFormat', formats, timeZone);

export const formatOrgDateTime = (instant: Instant, formats?: Partial<DateFormats>, timeZone?: string) =>
  write([instant], 'dateTimeFormat', formats, timeZone);

export const formatOrgDateTimeRange = (
  start: Instant,
  end: Instant,
  formats?: Partial<DateFormats>,
  timeZone?: string,
) => write([start, end], 'dateTimeFormat', formats, timeZone);
