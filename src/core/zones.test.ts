import { instantOf, wallClock } from './zones';

test.each([
  ['summer', 'Australia/Sydney', '2026-01-10T09:00', '2026-01-09T22:00'],
  ['a quarter hour', 'Asia/Kathmandu', '2026-01-10T00:10', '2026-01-09T18:25'],
  ['a half hour in the west', 'America/St_Johns', '2026-01-10T22:00', '2026-01-11T01:30'],
  ['no offset', 'UTC', '2026-01-10T09:00', '2026-01-10T09:00'],
  ['the first of a repeated hour', 'Australia/Sydney', '2026-04-05T02:30', '2026-04-04T15:30'],
  ['the hour after it', 'Australia/Sydney', '2026-04-05T03:30', '2026-04-04T17:30'],
])('clock and instant agree: %s', (_, zone, clock, utc) => {
  expect(instantOf(clock, zone)).toEqual(new Date(`${utc}Z`));
  expect(wallClock(`${utc}Z`, zone).format('YYYY-MM-DDTHH:mm')).toBe(clock);
});

test('a time that the clocks skip lies an hour later', () => {
  expect(wallClock(instantOf('2026-10-04T02:30', 'Australia/Sydney'), 'Australia/Sydney').format('HH:mm')).toBe(
    '03:30',
  );
});

test('an unknown zone gives no time', () => {
  expect(wallClock(0, 'Mars/Olympus').isValid()).toBe(false);
  expect(instantOf('2026-01-10T09:00', 'Mars/Olympus').getTime()).toBeNaN();
});
