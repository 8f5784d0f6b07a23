import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED as CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION as CLOSED,
  BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION as NO_ACCESS,
} from '@/core/constants/missions';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  minute,
} from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType } from '../../types';
import { mergeServerMission } from './mergeMissionResult';
import { isLastOfFlight, toLeftLandings, toServersCopy, withLandings } from './serversCopy';

const { CANCELLED, DELETED, FLYING, DONE_FLYING } = MissionStatus;
const { NOT_STARTED, STARTED, COMPLETED } = SortieStatus;
const here = (status: SortieStatus) => ({ sorties: [buildSortie({ id: 501, status })] });
const there = (status: SortieStatus) => ({ sorties: [buildServerSortie({ id: 501, status })] });
const instant = { type: MissionType.INSTANT_MISSION };
const takenOff = { actualStartTime: minute(1) };
const landed = { ...takenOff, actualEndTime: minute(9) };

/** The new working copy that this phone makes from the server's after the marked one has been removed. */
const toCopyAfter = (marked: Partial<MissionResult>, mission: DisplayableMission) => {
  const left = toLeftLandings(buildMissionResult({ forBackup: true, ...marked }));
  return withLandings(mission, toServersCopy(mission, 'phone'), left ? [left] : [], 'phone');
};

test.each<[string, boolean, Partial<MissionResult>, Partial<DisplayableMission> | undefined]>([
  ['a flight that the server lacks', true, here(COMPLETED), {}],
  ['one that is in the air here', true, here(STARTED), there(STARTED)],
  ['one whose landing a closed mission lacks', true, here(COMPLETED), there(STARTED)],
  [
    'one whose landing a post could not bring',
    true,
    { ...here(COMPLETED), forBackupMessage: CHANGED, refusedVersion: minute(3) },
    { ...there(STARTED), status: FLYING },
  ],
  [
    'one whose landing a mission without access lacks',
    true,
    { ...here(COMPLETED), forBackupMessage: NO_ACCESS },
    { ...there(STARTED), status: FLYING },
  ],
  [
    "one whose landing the server's copy takes over",
    false,
    { ...here(COMPLETED), forBackupMessage: CHANGED },
    { ...there(STARTED), status: FLYING },
  ],
  ['one of a deleted mission', true, here(COMPLETED), { ...there(COMPLETED), status: DELETED }],
  ['a mission that the server does not list', true, here(COMPLETED), undefined],
  ['one that the server has', false, here(COMPLETED), there(COMPLETED)],
  ['one that was only prepared', false, here(NOT_STARTED), {}],
  ['no flight of a mission that was begun', false, { ...takenOff, status: FLYING }, {}],
  ['an instant mission in the air', true, { ...takenOff, status: FLYING }, { ...instant, ...takenOff }],
  ['an instant mission that has landed', true, { ...landed, status: DONE_FLYING }, { ...instant, ...takenOff }],
  [
    'an instant mission that has been deleted',
    true,
    { ...landed, status: DONE_FLYING },
    { ...instant, ...landed, status: DELETED },
  ],
  [
    "an instant mission whose landing the server's copy takes over",
    false,
    { ...landed, status: DONE_FLYING, forBackupMessage: CHANGED },
    { ...instant, ...takenOff, status: FLYING },
  ],
  ['an instant mission that the server has', false, { ...landed, status: DONE_FLYING }, { ...instant, ...landed }],
  ['an instant mission that was only prepared', false, {}, instant],
])('with a marked copy of %s a flight is lost: %s', (_, isLost, marked, mission) => {
  const record = mission && buildMission({ status: CANCELLED, ...mission });
  expect(isLastOfFlight(record, buildMissionResult({ forBackup: true, ...marked }), 'phone')).toBe(isLost);
});

test("the server's copy of a changed instant mission gets the landing that was made here", () => {
  const marked = { forBackupMessage: CHANGED, status: DONE_FLYING, ...landed };
  const toCopy = (mission: Partial<DisplayableMission>) =>
    toCopyAfter(marked, buildMission({ ...instant, status: FLYING, ...mission }));
  expect(toCopy(takenOff)).toMatchObject({ ...landed, status: DONE_FLYING, dirty: true });
  // This is another crew's flight.
  expect(toCopy({ actualStartTime: minute(5) })).toMatchObject({ status: FLYING, dirty: false });
});

const end = { status: COMPLETED, endTime: minute(9) };
const flownOn = { sorties: [buildSortie({ id: 501, takeOff: 'sent', ...end })] };

test.each<[string, boolean, Partial<MissionResult>, Partial<DisplayableMission>]>([
  ['the landing that it lacks', true, {}, {}],
  ['none after a post that was refused', false, { refusedVersion: minute(3) }, {}],
  ['none of a copy that was no longer marked', false, { forBackup: false }, {}],
  ['none of a mission that others have completed', false, { forBackupMessage: CLOSED }, {}],
  ['none of a mission that has been cancelled', false, {}, { status: CANCELLED }],
  [
    'none where another device lands the flight',
    false,
    {},
    { devices: [buildDeviceEntry({ deviceIdentifier: 'tablet' })] },
  ],
  ['the landing of a crew that had no access for a time', true, { forBackupMessage: NO_ACCESS }, {}],
  [
    'none where another crew has taken off with the same planned flight',
    false,
    {},
    { sorties: [buildServerSortie({ id: 501, status: STARTED, startTime: minute(5) })] },
  ],
  ['none of a flight in the air', false, here(STARTED), {}],
  ['none beside its own', false, {}, { sorties: [buildServerSortie({ id: 501, endTime: minute(5) })] }],
])("the server's copy of a changed mission gets %s: %#", (_, isLanded, local, mission) => {
  const record = buildMission({ status: FLYING, ...there(STARTED), ...mission });
  const copy = toCopyAfter({ forBackupMessage: CHANGED, ...flownOn, ...local }, record);
  expect(copy.dirty).toBe(isLanded);
  if (isLanded) expect(copy.sorties).toMatchObject([{ ...end, takeOff: 'sent' }]);
});

test('an older list changes nothing in the new copy', () => {
  const record = buildMission({ status: DONE_FLYING, modificationTime: minute(9), ...landed });
  const before = { ...record, status: FLYING, modificationTime: minute(3), actualEndTime: null };
  const copy = mergeServerMission(before, toServersCopy(record, 'phone'), 'phone');
  expect(copy).toMatchObject({ status: DONE_FLYING, ...landed });
});
