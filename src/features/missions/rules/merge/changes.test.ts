import { CoreRole } from '@/features/organisations/types';
import { buildMission, buildMissionResult, buildPerson, minute } from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { getMissionHasBeenChanged, prepareSyncMissions } from './changes';

const { READY_TO_FLY, ON_SITE, COMPLETED, CANCELLED, FINALISED } = MissionStatus;

test.each<[string, Partial<MissionResult>, Partial<DisplayableMission>, boolean]>([
  ['a clean copy in the field', { status: ON_SITE }, { status: FINALISED }, true],
  ['a copy not begun', { status: READY_TO_FLY, dirty: true }, { status: FINALISED }, false],
  ['a cancelled copy', { status: CANCELLED, dirty: true }, { status: FINALISED }, false],
  ['a copy of a completed mission', { status: ON_SITE, dirty: true }, { status: COMPLETED }, false],
  ['a copy that ended and was sent', { status: COMPLETED }, { status: FINALISED }, false],
  [
    'an end that was not sent',
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: CANCELLED },
    true,
  ],
  [
    'an end whose reply was lost',
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: FINALISED, actualEndTime: minute(9) },
    false,
  ],
])('%s', (_, local, mission, isForBackup) => {
  const result = buildMissionResult(local);
  const { missionsForBackup } = prepareSyncMissions({
    serverMissions: [buildMission({ id: 2, status: FINALISED })],
    specificServerMissions: [buildMission(mission)],
    previousMissionResults: [result],
  });
  expect(missionsForBackup).toEqual(isForBackup ? [result] : []);
});

test('the stored list holds both groups in order, without documentation', () => {
  const { missionList } = prepareSyncMissions({
    serverMissions: [buildMission({ id: 2, documentation: {} })],
    specificServerMissions: [buildMission({ id: 1, requiredDocumentation: {} })],
  });
  expect(missionList).toEqual([buildMission({ id: 2 }), buildMission({ id: 1 })]);
});

test.each<[string, Partial<DisplayableMission>, boolean]>([
  ['name and location', { name: 'New', locationId: 2 }, false],
  ['later ready time', { readyTime: minute(1) }, true],
  ['earlier ready time', { readyTime: minute(-1) }, false],
  ['no ready time', { readyTime: undefined }, true],
  ['empty ready time', { readyTime: null }, false],
  ['workflow', { missionWorkflowVersionId: undefined }, true],
  ['no crew', { missionCrewDetails: [] }, false],
  [
    'another pilot in command',
    {
      missionCrewDetails: [{ role: { coreRole: CoreRole.PILOT_IN_COMMAND }, person: buildPerson({ id: 12 }) }],
    },
    true,
  ],
])('changed by the office: %s', (_, change, hasChanged) => {
  expect(getMissionHasBeenChanged(buildMission(change), buildMission())).toBe(hasChanged);
});
