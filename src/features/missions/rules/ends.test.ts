import * as flights from '@/features/missionDetails/actions/flights';
import { updateCurrentSortie } from '@/features/sortie/rules/updateCurrentSortie';
import { DeviceLogType, SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { completeMission } from '../actions/run';
import { MissionStatus, type Sortie, type SortieUserTimePlace } from '../types';
import { mergeMissionResult } from './merge/mergeMissionResult';
import { reduceMissionData } from './missionData';

/** The time on this device's clock in the cases below. */
const NOW = minute(3);
beforeEach(() => jest.useFakeTimers({ now: Date.parse(NOW) }));
afterEach(() => jest.useRealTimers());

const withTrack = (...times: string[]): Partial<Sortie> => ({
  metaData: [
    {
      deviceIdentifier: 'other',
      deviceLogType: DeviceLogType.ORVANE,
      sortieUserTimePlaces: times.map((time) => ({ time }) as SortieUserTimePlace),
    },
  ],
});

test.each<[string, Partial<Sortie>, string]>([
  ['now', { startTime: minute(1), ...withTrack(minute(2)) }, NOW],
  ['with its last position', { startTime: minute(1), ...withTrack(minute(5), minute(6)) }, minute(6)],
  ['now if it has taken off here', { startTime: minute(1), takeOff: 'sent', ...withTrack(minute(6)) }, NOW],
  ['at its take-off', { startTime: minute(9) }, minute(9)],
])('where clocks differ, a flight is landed %s', (_, fields, endTime) => {
  const sorties = [buildSortie({ status: SortieStatus.STARTED, ...fields })];
  for (const action of [flights.endSortie(1, sorties[0] as Sortie, NOW), flights.abortSortie(1, sorties[0] as Sortie)])
    expect(Date.parse(updateCurrentSortie(sorties, action)[0]?.endTime ?? '')).toBe(Date.parse(endTime));
});

test.each([
  [minute(1), minute(2), NOW],
  [minute(1), minute(8), minute(8)],
  [minute(9), null, minute(9)],
])('a mission that began at %s and was last landed at %s ends at %s', (actualStartTime, endTime, end) => {
  const result = buildMissionResult({ actualStartTime, sorties: endTime ? [buildSortie({ endTime })] : [] });
  const { payload } = completeMission(1, MissionStatus.COMPLETED, null, 'post-mission' as never, [], NOW);
  expect(reduceMissionData(result, payload).actualEndTime).toBe(end);
});

test.each([
  ['who has flown it', { endTime: minute(7), dirty: true }, minute(5)],
  ['who has landed it there', { endTime: minute(5), dirty: false }, minute(7)],
])('a landing that a clock has put at the take-off gives way to the true one with %s', (_, held, endTime) => {
  const flight = { id: 7, startTime: minute(5) };
  const devices = [buildDeviceEntry(), buildDeviceEntry({ deviceIdentifier: 'other', endTime: minute(6) })];
  const served = buildServerSortie({ ...flight, endTime, modificationTime: minute(9) });
  const own = buildSortie({ ...flight, ...held, takeOff: 'sent', modificationTime: minute(8) });
  const standing = { status: MissionStatus.FLYING, actualStartTime: minute(4) };
  const mission = buildMission({ ...standing, devices, modificationTime: minute(9), sorties: [served] });
  const result = buildMissionResult({ ...standing, dirty: held.dirty, modificationTime: minute(8), sorties: [own] });
  expect(mergeMissionResult(mission, result, DEVICE_ID).sorties).toMatchObject([{ endTime: minute(7) }]);
});
