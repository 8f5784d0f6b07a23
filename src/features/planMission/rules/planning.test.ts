import type { Polygon } from 'geojson';
import { MissionStatus } from '@/features/missions/types';
import { CoreRole } from '@/features/organisations/types';
import { buildCraft, buildMission, buildPerson } from '@/testing/builders';
import {
  type Authority,
  type AuthorityType,
  INITIAL_NEW_MISSION_DETAILS,
  initialPlanMissionState,
  type MissionPlanningDetails,
  type MissionWorkflow,
  type PersonnelMember,
} from '../types';
import { uniqueCrew } from './draftEdits';
import { secondToHourMinute } from './duration';
import { completeOfflineMissionPlanning, createOfflineMissionDraft } from './offlineDraft';
import { getModalMessage, isRpicChanged } from './serverCopy';
import { filterWorkflowsByJurisdiction, getWorkflowPickerItems } from './workflowPicker';

const [placeholder] = initialPlanMissionState.missionPlanningDetails;
const planning = (fields: Partial<MissionPlanningDetails>) => ({ ...placeholder, ...fields }) as MissionPlanningDetails;

const ring = (west: number, east: number) => [
  [west, 0],
  [east, 0],
  [east, 10],
  [west, 10],
  [west, 0],
];
const boundary: Polygon = { type: 'Polygon', coordinates: [ring(0, 10), ring(4, 6)] };

const workflow = (
  id: number,
  {
    identifier,
    abbreviation,
    ...fields
  }: Partial<MissionWorkflow> & { identifier?: string; abbreviation?: string } = {},
): MissionWorkflow => {
  const jurisdiction = identifier ? { identifier, boundary } : undefined;
  const ruleset = abbreviation ? { id: 100 - id, abbreviation } : undefined;
  const authorityType = { jurisdiction, ruleset } as AuthorityType;
  const delegatedAuthority = { authorityType } as Authority;
  return { id, workflowId: 10 * id, workflowName: `W${id}`, expired: false, delegatedAuthority, ...fields };
};

test('workflows are offered within their jurisdiction, in the order of their rulesets', () => {
  const missionWorkflows = [
    workflow(1, { identifier: 'AU', abbreviation: ' RX ', expired: true }),
    workflow(2, { delegatedAuthority: null }),
    workflow(3, { abbreviation: ' RX ' }),
    workflow(4, { identifier: 'AU' }),
    workflow(5, { delegatedAuthority: undefined }),
    workflow(6, { identifier: 'AU', abbreviation: 'RY' }),
  ];
  const labels = (...[place, all]: [Parameters<typeof getWorkflowPickerItems>[0], boolean?]) =>
    getWorkflowPickerItems(place, planning({ missionWorkflows }), all).map(({ label }) => label);
  const inside = ['W6  (AU-RY)', 'W1 -Expired  (AU-RX)', 'W2', 'W4(AU)'];
  expect(labels({ longitude: 1, latitude: 1 })).toEqual(inside);
  expect(labels({ longitude: 0, latitude: 5 })).toEqual(inside);
  expect(labels({ longitude: 5, latitude: 5 })).toEqual(['W2']);
  expect(labels(null)).toEqual([]);
  expect(labels(null, true)).toEqual(['W6  (AU-RY)', 'W3( RX )', 'W1 -Expired  (AU-RX)', 'W2', 'W4(AU)']);
  expect(filterWorkflowsByJurisdiction({ longitude: Number.NaN, latitude: 1 }, missionWorkflows)).toEqual([]);
});

test('a draft sent without a connection becomes a mission ready to fly', () => {
  const member: PersonnelMember = {
    ...buildPerson(),
    roles: [],
    hasLicence: true,
    canManage: false,
    active: true,
    owner: false,
    availableActions: {},
  };
  const pilot = { id: 3, name: 'Pilot', coreRole: CoreRole.PILOT };
  const details = planning({
    aircrafts: [buildCraft({ id: 2 }), buildCraft({ id: 5 }), buildCraft({ id: 9 })],
    personnel: [member],
    missionRoles: [pilot],
  });
  const draft = {
    ...INITIAL_NEW_MISSION_DETAILS,
    name: 'Dam',
    craftIds: [5, 2, 8],
    missionCrew: [
      { personId: member.id, missionRoleId: 3 },
      { personId: 99, missionRoleId: 98 },
    ],
  };
  const current = createOfflineMissionDraft(draft);
  const mission = completeOfflineMissionPlanning(details, undefined, draft, { ...current, crewNotes: 'kept' });
  expect(mission).toMatchObject({
    unsavedMissionId: draft.unsavedMissionId,
    status: MissionStatus.READY_TO_FLY,
    crewNotes: 'kept',
    craftIds: [5, 2, 8],
    crafts: [{ id: 2 }, { id: 5 }],
    location: { name: 'Dam', features: [] },
  });
  expect(mission.missionCrewDetails).toEqual([
    { person: buildPerson(), role: pilot },
    { person: {}, role: {} },
  ]);
});

test("a draft is compared with the server's copy", () => {
  const inCommand = { id: 1, name: 'RPIC', coreRole: CoreRole.PILOT_IN_COMMAND };
  const crewed = (id: number) =>
    buildMission({ missionCrewDetails: [{ role: inCommand, person: buildPerson({ id }) }] });
  expect(isRpicChanged(11, crewed(11))).toBe(false);
  expect(isRpicChanged(11, crewed(12))).toBe(true);
  expect(isRpicChanged(11, buildMission({ missionCrewDetails: [] }))).toBe(true);
  expect(isRpicChanged(11, {})).toBe(true);

  expect(getModalMessage(MissionStatus.DONE_FLYING)).toBe('The mission is being flown on another device');
  expect(getModalMessage(MissionStatus.DELETED)).toBe('The mission was changed on another device');
});

test('a person is listed once in each role', () => {
  const crew = [1, 2, 1].map((missionRoleId) => ({ personId: 7, missionRoleId }));
  expect(crew.reduce(uniqueCrew, [])).toEqual(crew.slice(0, 2));
});

test.each([
  [3599, 0, 59],
  [3600, 1, 0],
  [-1, 0, 0],
  [null, 0, 0],
])('%s seconds are %d hours and %d minutes', (seconds, hour, minute) => {
  expect(secondToHourMinute(seconds)).toEqual({ hour, minute });
});
