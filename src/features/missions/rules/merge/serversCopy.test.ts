import { BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED } from '@/core/constants/missions';
import { SortieStatus } from '@/features/sortie/types';
import { buildMission, buildMissionResult, buildServerSortie, buildSortie, minute } from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType } from '../../types';
import { isLastOfFlight, toServersCopy } from './serversCopy';

const { CANCELLED, DELETED, FLYING, DONE_FLYING } = MissionStatus;
const { NOT_STARTED, STARTED, COMPLETED } = SortieStatus;
const here = (status: SortieStatus) => ({ sorties: [buildSortie({ id: 501, status })] });
const there = (status: SortieStatus) => ({ sorties: [buildServerSortie({ id: 501, status })] });
const instant = { type: MissionType.INSTANT_MISSION };
const takenOff = { actualStartTime: minute(1) };
const landed = { ...takenOff, actualEndTime: minute(9) };

test.each<[string, boolean, Partial<MissionResult>, Partial<DisplayableMission>]>([
  ['a flight that the server lacks', true, here(COMPLETED), {}],
  ['one that is in the air here', true, here(STARTED), there(STARTED)],
  ['one whose landing a closed mission lacks', true, here(COMPLETED), there(STARTED)],
  ['one of a deleted mission', true, here(COMPLETED), { ...there(COMPLETED), status: DELETED }],
  ['one that the server has', false, here(COMPLETED), there(COMPLETED)],
  ['one that was only prepared', false, here(NOT_STARTED), {}],
  ['no flight of a mission that was begun', false, { ...takenOff, status: FLYING }, {}],
  ['an instant mission in the air', true, { ...takenOff, status: FLYING }, { ...instant, ...takenOff }],
  ['an instant mission that has landed', true, { ...landed, status: DONE_FLYING }, { ...instant, ...takenOff }],
  ['an instant mission that the server has', false, { ...landed, status: DONE_FLYING }, { ...instant, ...landed }],
  ['an instant mission that was only prepared', false, {}, instant],
])('with a marked copy of %s a flight is lost: %s', (_, isLost, marked, mission) => {
  const record = buildMission({ status: CANCELLED, ...mission });
  expect(isLastOfFlight(record, buildMissionResult({ forBackup: true, ...marked }), 'phone')).toBe(isLost);
});

test("the server's copy of a changed instant mission gets the landing that was made here", () => {
  const marked = { forBackupMessage: BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED, status: DONE_FLYING, ...landed };
  const toCopy = (mission: Partial<DisplayableMission>) =>
    toServersCopy(buildMission({ ...instant, status: FLYING, ...mission }), 'phone', buildMissionResult(marked));
  expect(toCopy(takenOff)).toMatchObject({ ...landed, status: DONE_FLYING, dirty: true });
  // Another crew's flight.
  expect(toCopy({ actualStartTime: minute(5) })).toMatchObject({ status: FLYING, dirty: false });
});
