import type { BatterySet } from '@/features/planMission/types';
import { buildCraft, buildMission, buildMissionResult, buildSortie, minute } from '@/testing/builders';
import { SortieStatus } from '../types';
import { isFlightManuallyAdded } from './flightRecordStep';
import { findCurrentRpaInfo, formatDuration, getCurrentBatterySetSerialNumbers } from './formatters';

test('the minutes of a duration go beyond 59', () => {
  expect([0, 65, 3725, 6000].map(formatDuration)).toEqual(['00:00', '01:05', '62:05', '100:00']);
});

test('an unlisted RPA or battery set counts before a listed one, and has no serial number', () => {
  const unlisted = [{ id: 'u', name: 'Loan' }];
  const result = buildMissionResult({ unlistedRpas: unlisted, unlistedBatterySets: unlisted });
  const mission = buildMission({ crafts: [buildCraft({ id: 7 })] });
  const sets = [
    { id: 3, batteries: ['', 'B2', 'B3'].map((manufacturerSerialNumber) => ({ manufacturerSerialNumber })) },
  ];
  const listed = buildSortie({ craftId: 7, batterySetId: 3 });
  const found = [listed, { ...listed, unlistedRpaId: 'u', unlistedBatterySetId: 'u' }].map((sortie) => [
    findCurrentRpaInfo(result, mission, sortie)?.id,
    getCurrentBatterySetSerialNumbers(result, sets as BatterySet[], sortie),
  ]);
  expect(found).toEqual([
    [7, 'B2'],
    ['u', 'Unknown'],
  ]);
});

test.each([
  ['added by hand', { startTime: null, endTime: null }, true],
  ['still being prepared', { startTime: null, endTime: null, status: SortieStatus.NOT_STARTED }, false],
  ['flown', { startTime: minute(1) }, false],
])('a flight that was %s counts as added: %#', (_, fields, isAdded) => {
  expect(isFlightManuallyAdded(buildSortie(fields))).toBe(isAdded);
});
