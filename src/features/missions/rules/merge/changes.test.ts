import { CoreRole } from '@/features/organisations/types';
import type { NewMissionDetails } from '@/features/planMission/types';
import { buildMission, buildMissionResult, buildPerson, minute } from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { getMissionHasBeenChanged, toKnownPlan } from './changes';

const { DRAFT } = MissionStatus;
const pilot = { role: { id: 1, coreRole: CoreRole.PILOT_IN_COMMAND }, person: buildPerson({ id: 12 }) };
const otherPlan = { missionWorkflowVersionId: 102, missionCrewDetails: [pilot] };
const planOf = (personId: number, missionRoleId = 1) =>
  ({ missionWorkflowVersionId: 102, missionCrew: [{ missionRoleId, personId }] }) as NewMissionDetails;

const known = (fields: Partial<DisplayableMission>) => ({ knownPlan: toKnownPlan(buildMission(fields)) });

test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>, boolean]>([
  ['name and location', { name: 'New', locationId: 2 }, {}, false],
  ['later ready time', { readyTime: minute(1) }, {}, true],
  ['earlier ready time', { readyTime: minute(-1) }, {}, false],
  ['no ready time', { readyTime: undefined }, {}, true],
  ['empty ready time', { readyTime: null }, {}, false],
  ['workflow', { missionWorkflowVersionId: undefined }, {}, true],
  ['no crew', { missionCrewDetails: [] }, {}, false],
  ['another pilot in command', { missionCrewDetails: [pilot] }, {}, true],
  ['workflow and pilot, as planned here', otherPlan, { draftDetails: planOf(12) }, false],
  ['the pilot, to another than planned here', otherPlan, { draftDetails: planOf(13) }, true],
  ['the pilot, to the observer planned here', otherPlan, { draftDetails: planOf(12, 2) }, true],
  ['a pilot where there was none', { missionCrewDetails: [pilot] }, known({ missionCrewDetails: [] }), false],
  ['made ready, a draft that had been so before', { readyTime: minute(1) }, known({ status: DRAFT }), false],
  ['another mission than this one is a clone of', otherPlan, known({ id: 2 }), false],
])('changed by the office: %s', (_, change, local, hasChanged) => {
  expect(getMissionHasBeenChanged(buildMission(change), buildMissionResult(local))).toBe(hasChanged);
});
