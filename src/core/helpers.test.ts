import { orientation } from '@/platform/orientation';
import {
  calcFlightTime,
  fillZeroToDurationString,
  getCurrentFlightDurationInNumber,
  numberToString,
  renderFormattedTime,
} from './durations';
import { isValidCoordinate, range, stripUriPrefix } from './general';
import { isServerRegisteredId, stringHashCode } from './ids';
import { formatOrgDistance, formatOrgHeight } from './orgUnits';
import { moderateScale, windowPercentage } from './sizes';

afterEach(() => jest.restoreAllMocks());

it.each([
  [320, 13.4],
  [375, 14.5],
  [599, 18.98],
  [600, 16.2],
  [1024, 19.9312],
])('scales by the shorter side of a screen of %p', (short, expected) => {
  const screen = { width: 1200, height: short, scale: 1, fontScale: 1 };
  jest.spyOn(orientation, 'dimensions').mockReturnValue({ screen, window: { ...screen, width: 300 } });
  expect(moderateScale(14)).toBeCloseTo(expected, 10);
  expect(windowPercentage('width', 50)).toBe(150);
});

it('writes durations', () => {
  expect([0, undefined, 59, 3600, 360000].map(renderFormattedTime)).toEqual(['', '', '00:59', '01:00:00', '100:00:00']);
  expect(['', '90', '1234567'].map(fillZeroToDurationString)).toEqual(['000000', '000090', '1234567']);
  expect([-1, 7, 10].map((value) => numberToString(value))).toEqual(['00', '07', '10']);
  expect([-1, 7, 10].map((value) => numberToString(value, false))).toEqual(['0', '7', '10']);
});

it('gives the duration of a flight in whole seconds, and prefers one that was typed in', () => {
  const flight = { startTime: '2026-01-01T10:00:00.900Z', endTime: '2026-01-01T10:01:00.000Z' };
  expect(calcFlightTime(flight.startTime, null)).toBe(0);
  expect(calcFlightTime(flight.endTime, '2026-01-01T10:00:50Z')).toBe(0);
  expect(getCurrentFlightDurationInNumber({ ...flight, manualDuration: 0 })).toBe(59);
  expect(getCurrentFlightDurationInNumber({ ...flight, manualDuration: 7 })).toBe(7);
});

it('keeps the hash that is stored beside notices', () => {
  expect(['', 'abc', '{"id":1}'].map(stringHashCode)).toEqual([0, 96354, -1467823578]);
});

it('tells ids, coordinates, paths and ranges', () => {
  expect([12, '12', undefined].map(isServerRegisteredId)).toEqual([true, false, false]);
  expect(isValidCoordinate({ longitude: 0, latitude: 0 })).toBe(true);
  expect([null, { longitude: '1', latitude: 1 }, { longitude: 1 }].some(isValidCoordinate)).toBe(false);
  expect(stripUriPrefix('file://file:///a')).toBe('file:///a');
  expect([range(0, -9), range(3, 3), range(-1, 1)]).toEqual([[], [3], [-1, 0, 1]]);
});

it('names units without converting', () => {
  expect([formatOrgHeight(400), formatOrgHeight(120, 'METRE'), formatOrgHeight(undefined)]).toEqual([
    '400 ft AGL',
    '120 m AGL',
    '—',
  ]);
  expect([formatOrgDistance(0), formatOrgDistance(2.5, 'NAUTICAL_MILE'), formatOrgDistance('120')]).toEqual([
    '0 m',
    '2.5 NM',
    '—',
  ]);
});
