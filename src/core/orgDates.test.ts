import { locale } from '@/platform/locale';
import {
  formatOrgDate,
  formatOrgDateTime,
  formatOrgDateTimeRange,
  formatOrgTime,
  getDeviceLocaleDateFormats,
  getTimezoneLabel,
  ISO_NEUTRAL_DATE_FORMATS,
} from './orgDates';

const iso = ISO_NEUTRAL_DATE_FORMATS;
const american = { dateFormat: 'MM/DD/YYYY', dateTimeFormat: 'MM/DD/YYYY hh:mm A', timeFormat: 'hh:mm A' };
const evening = '2024-03-05T13:02:00Z';

beforeEach(() => {
  jest.useFakeTimers({ now: Date.parse('2026-01-10T00:00:00Z') });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('writes instants in the zone and the patterns of the organisation', () => {
  expect(formatOrgDateTime(evening, iso, 'UTC')).toBe('2024-03-05 13:02 UTC');
  expect(formatOrgDateTime('2024-03-05T13:02:00', iso, 'UTC')).toBe('2024-03-05 13:02 UTC');
  expect(formatOrgDate(evening, iso, 'Australia/Sydney')).toBe('2024-03-06');
  expect(formatOrgTime(Date.parse(evening), american, 'Asia/Kolkata')).toBe('06:32 PM IST');
  expect(formatOrgDateTimeRange(evening, new Date(evening), american, 'America/New_York')).toBe(
    '03/05/2024 08:02 AM - 03/05/2024 08:02 AM EST',
  );
  expect(formatOrgTime(evening, { timeFormat: '' }, 'UTC')).toBe('13:02 UTC');
});

it('takes the device zone when none is given', () => {
  jest.spyOn(locale, 'timeZone').mockReturnValue('Asia/Tokyo');
  expect(formatOrgDateTime(evening)).toBe('2024-03-05 22:02 JST');
});

it('shows a dash for what it cannot read', () => {
  expect([undefined, null, '', 'tomorrow', Number.NaN].map((instant) => formatOrgDate(instant, iso, 'UTC'))).toEqual(
    Array(5).fill('—'),
  );
  expect(formatOrgDateTimeRange(evening, undefined, iso, 'UTC')).toBe('—');
  expect(formatOrgDateTime(evening, iso, 'Mars/Olympus')).toBe('—');
});

it.each([
  ['Australia/Sydney', 'AEDT', 'AEST', 'UTC+11'],
  ['Europe/Dublin', 'GMT', 'IST', 'UTC+0'],
  ['Asia/Dubai', 'UTC+4', 'UTC+4', 'UTC+4'],
  ['Asia/Kathmandu', 'UTC+5:45', 'UTC+5:45', 'UTC+5:45'],
  ['America/St_Johns', 'NST', 'NDT', 'UTC-3:30'],
])('labels the time zone %s as it is at the time that is shown', (zone, january, july, offset) => {
  const [winter, summer] = ['2027-01-10T12:00:00Z', '2027-07-10T12:00:00Z'];
  expect(formatOrgTime(winter, iso, zone)).toContain(` ${january}`);
  expect(formatOrgTime(summer, iso, zone)).toContain(` ${july}`);
  expect(getTimezoneLabel(zone, 'utc-offset')).toBe(` ${offset}`); // now, where no time is given
});

it('shows both labels if the clocks change within a range', () => {
  expect(formatOrgDateTimeRange('2027-04-03T15:30Z', '2027-04-03T16:30Z', iso, 'Australia/Sydney')).toBe(
    '2027-04-04 02:30 AEDT - 2027-04-04 02:30 AEST',
  );
});

it('leaves the label out, or gives the full name of the zone', () => {
  expect([getTimezoneLabel('UTC', 'none'), getTimezoneLabel('UTC', 'iana-name')]).toEqual(['', ' UTC']);
});

it('derives patterns from the device locale, and keeps them only once that has worked', () => {
  const tags = jest.spyOn(locale, 'languageTags');
  tags.mockReturnValue(['not a tag']);
  expect(getDeviceLocaleDateFormats()).toBe(iso);
  tags.mockReturnValue(['de-DE']);
  expect(getDeviceLocaleDateFormats()).toEqual({
    dateFormat: 'DD.MM.YYYY',
    dateTimeFormat: 'DD.MM.YYYY HH:mm',
    timeFormat: 'HH:mm',
  });
  tags.mockReturnValue(['en-AU']);
  expect(getDeviceLocaleDateFormats().dateFormat).toBe('DD.MM.YYYY');
});

it.each([
  ['en-US', 'MM/DD/YYYY hh:mm A'],
  ['sv-SE', 'YYYY-MM-DD HH:mm'],
  ['ko-KR', 'YYYY.MM.DD hh:mm A'],
  ['ar-EG', 'DD/MM/YYYY hh:mm A'],
])('reads the patterns of %s as %s', (tag, pattern) => {
  jest.isolateModules(() => {
    jest.spyOn(require('@/platform/locale').locale, 'languageTags').mockReturnValue([tag]);
    expect(require('./orgDates').getDeviceLocaleDateFormats().dateTimeFormat).toBe(pattern);
  });
});
