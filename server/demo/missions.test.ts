import assert from 'node:assert/strict';
import { test } from 'node:test';
import { sunTimes } from '../rules/sun';
import { places } from './places';
import { demoWorld } from './world';

test('missions by day lie in daylight, and tomorrow is ahead, whenever the demo begins', () => {
  // Late on a summer evening, just after midnight in winter, and the day before the clocks change.
  for (const start of ['2026-12-26T12:55:00Z', '2026-06-20T14:05:00Z', '2026-10-03T03:00:00Z']) {
    const { missions } = demoWorld(new Date(start), { extraMissions: 2 });
    for (const { name, missionDate, missionEstimatedTime, timeOfDay } of missions) {
      const begins = Date.parse(missionDate);
      const { sunrise, sunset } = sunTimes(new Date(begins), places.home);
      const isLight = Date.parse(sunrise) < begins && begins + missionEstimatedTime * 1000 < Date.parse(sunset);
      assert.equal(isLight, timeOfDay === 'DAY', `${name}, from ${start}`);
    }
    const past = missions.filter(({ missionDate }) => Date.parse(missionDate) < Date.parse(start));
    assert.deepEqual(
      past.map(({ id }) => id),
      [1007, 1008, 1009, 1010, 1018],
    );
  }
});
