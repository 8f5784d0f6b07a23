import { circleAround, type Place } from '../geometry';
import type { LocationFeature, MissionRole, Organisation, Ref, WorkflowVersion } from '../types';
import type { OrganisationRecord, Workgroup } from '../world';
import { authorityOf } from './authorities';
import { jurisdictions } from './jurisdictions';
import { siteNamed, TREATMENT_PLANT } from './map/town';
import { olga, people } from './people';
import { places } from './places';
import { batterySets, equipmentList, fleet } from './resources';

const FULL = [
  'CRAFT_LIST',
  'CRAFT_VIEW',
  'LOCATION_LIST',
  'LOCATION_VIEW',
  'MISSION_LIST',
  'MISSION_VIEW',
  'MISSION_ADD',
  'MISSION_EDIT',
  'MISSION_SUBMIT',
  'MISSION_INSTANT_MISSION',
  'BATTERYSET_LIST',
  'ORGANISATION_ACCESS',
  'ORGANISATION_VIEW',
  'PERSON_LIST',
  'MAINTENANCE_REQUEST',
  'FLIGHT_LOG_UPLOAD',
];
const FLAGS = ['notices', 'notams', 'equipment', 'maintenance'];

const missionTypes: Ref[] = [
  { id: 1, name: 'Survey' },
  { id: 2, name: 'Inspection' },
  { id: 3, name: 'Training' },
];
const missionRoles: MissionRole[] = [
  { id: 1, name: 'Remote Pilot in Command', coreRole: 'PILOT_IN_COMMAND' },
  { id: 2, name: 'Remote Pilot', coreRole: 'PILOT' },
  { id: 3, name: 'Observer', coreRole: null },
];

type Workflow = { id: number; name: string; authorities: number[]; expired?: boolean };
const workflows: Workflow[] = [
  { id: 21, name: 'Simple flight', authorities: [83] },
  { id: 22, name: 'Full paperwork', authorities: [83] },
  { id: 23, name: 'One approval', authorities: [81] },
  { id: 24, name: 'Two approvals', authorities: [81, 82] },
  { id: 25, name: 'Old rules', authorities: [], expired: true },
  { id: 26, name: 'New Zealand', authorities: [84] },
  { id: 27, name: 'United States', authorities: [85] },
  { id: 28, name: 'Instant', authorities: [83] },
];

const version = (
  id: number,
  { id: workflowId, name, authorities, expired = false }: Workflow,
  organisation: Ref,
  now: Date,
): WorkflowVersion => {
  const [delegated, ...additional] = authorities.map((authorityId) => authorityOf(authorityId, organisation, now));
  return {
    id,
    workflowId,
    workflowName: name,
    expired,
    ...(delegated && { delegatedAuthorityId: delegated.id }),
    additionalAuthorityIds: additional.map((authority) => authority.id),
    delegatedAuthority: delegated ?? null,
    additionalAuthorities: additional,
  };
};

export const TIME_ZONE = 'Australia/Sydney';

export const flightArea = (centre: Place, radiusMetres = 50): LocationFeature => ({
  name: 'Flight Area',
  type: 'CIRCLE_FLIGHT_AREA',
  geometry: {
    type: 'GeometryCollection',
    geometries: [circleAround(centre, radiusMetres), { type: 'Point', coordinates: centre }],
  },
  properties: { radiusMetres },
});

const savedLocations = (offset = 0): OrganisationRecord['savedLocations'] => {
  const [longitude, latitude] = places.home;
  const location = (id: number, name: string, features: LocationFeature[]) => ({
    id: id + offset,
    name,
    derivedFromId: null,
    features,
  });
  return [
    location(5001, 'Dam wall', [flightArea([longitude, latitude], 80)]),
    location(5002, 'Dam spillway', [flightArea([longitude + 0.002, latitude - 0.001])]),
    location(5003, 'Dam & Weir', []),
    location(5004, 'Dam north', [flightArea([longitude + 0.001, latitude + 0.004])]),
    location(5005, 'Dam south', [flightArea([longitude, latitude - 0.004])]),
    location(5006, TREATMENT_PLANT, [flightArea(siteNamed(TREATMENT_PLANT) ?? places.home, 80)]),
  ];
};

const ridgeWorkgroups = (now: Date): Workgroup[] => [
  {
    id: 1,
    name: 'North crew',
    archived: false,
    personnelList: people.filter(({ id }) => id === 7),
    rpaList: [{ id: 51, nickname: 'Alpha' }],
    workflowList: [{ id: 32 }],
    defaultMissionWorkflow: {
      id: 32,
      name: 'Full paperwork',
      activeVersionId: 302,
      creationTime: now.toISOString(),
      modificationTime: now.toISOString(),
      archived: false,
    },
    defaultOperationType: {
      id: 2,
      name: 'Inspection',
      description: 'Looking closely at structures',
      active: true,
      selectable: true,
      coreType: null,
    },
    defaultMaximumHeight: 90,
  },
  {
    id: 2,
    name: 'Night crew',
    archived: false,
    personnelList: [],
    rpaList: [],
    workflowList: [],
    defaultMissionWorkflow: null,
    defaultOperationType: null,
    defaultMaximumHeight: null,
  },
];

const units: NonNullable<Organisation['unitsPreferences']> = {
  dateFormat: 'DD/MM/YYYY',
  dateTimeFormat: 'DD/MM/YYYY HH:mm',
  timeFormat: 'HH:mm',
  heightUnit: 'FEET',
  distanceUnit: 'METRE',
  speedUnit: 'KILOMETRES_PER_HOUR',
  temperatureUnit: 'CELSIUS',
  weightUnit: 'GRAM',
};

const settings = (
  defaultMissionWorkflowId: number | null = null,
  defaultMaximumHeight: number | null = null,
  instantMissionWorkflowId: number | null = null,
): Organisation['settings'] => ({
  defaultMissionWorkflowId,
  defaultOperationTypeId: defaultMissionWorkflowId && 1,
  defaultMaximumHeight,
  instantMissionWorkflowId,
  instantMissionWorkflowValid: instantMissionWorkflowId !== null,
});

type Membership = { roles: string[]; permissions?: string[]; owner?: boolean };

const organisation = (
  { id, name }: Ref,
  memberIds: number[],
  { roles, permissions = FULL, owner = false }: Membership,
  more: Partial<OrganisationRecord> = {},
): OrganisationRecord => ({
  id,
  name,
  timeZone: TIME_ZONE,
  personalOrganisation: owner,
  setup: false,
  featureFlags: [],
  activeJurisdictions: jurisdictions
    .filter(({ identifier }) => identifier !== 'USA')
    .map((jurisdiction) => ({
      id: jurisdiction.id,
      identifier: jurisdiction.identifier,
      name: jurisdiction.name,
    })),
  settings: settings(),
  unitsPreferences: units,
  members: Object.fromEntries(memberIds.map((userId) => [userId, { owner, permissions, roles }])),
  craftIds: [],
  equipment: [],
  batterySets: [],
  workflows: [],
  missionTypes: [],
  missionRoles: [],
  personnel: personnel(memberIds),
  savedLocations: [],
  workgroups: [],
  projects: [],
  missionObjectives: [],
  ...more,
});

const personnel = (ids: number[]): OrganisationRecord['personnel'] =>
  people
    .filter(({ id }) => ids.includes(id))
    .map((person) => ({
      ...person,
      roles: [person === olga ? 'RCP' : 'PILOT'],
      hasLicence: person !== olga,
      canManage: false,
      active: true,
      owner: false,
      availableActions: {},
    }));

/** The planning data that all organisations with missions share. */
const planning = (workflowVersions: WorkflowVersion[]) => ({
  setup: true,
  craftIds: fleet().map(({ id }) => id),
  workflows: workflowVersions,
  missionTypes,
  missionRoles,
  personnel: personnel(people.map(({ id }) => id)),
});

const harbourWorks = (itself: Ref, memberIds: number[], now: Date): OrganisationRecord =>
  organisation(
    itself,
    memberIds,
    { roles: ['PILOT', 'RCP'] },
    {
      ...planning(workflows.map((workflow) => version(workflow.id + 180, workflow, itself, now))),
      featureFlags: FLAGS,
      settings: settings(21, 400, 28),
      equipment: equipmentList(),
      batterySets: batterySets(),
      savedLocations: savedLocations(),
    },
  );

const ridgeSurvey = (now: Date): OrganisationRecord => {
  const itself = { id: 13, name: 'Ridge Survey' };
  const versions = workflows.map((workflow) =>
    version(workflow.id + 280, { ...workflow, id: workflow.id + 10 }, itself, now),
  );
  return organisation(
    itself,
    [7, 8],
    { roles: ['PILOT', 'RCP'] },
    {
      ...planning(versions),
      craftIds: fleet(10).map(({ id }) => id),
      featureFlags: [
        ...FLAGS,
        'orvaneCrpTools',
        'airspaceCheck',
        'dummy-log-files',
        'serviceabilitySignoff',
        'rpaLogCollection',
        'postFlightDurationEdit',
        'orvaneCloneMissions',
        'offlineMissionPlanning',
        'workgroups',
        'projects',
        'missionObjectives',
      ],
      settings: settings(31, 120, 38),
      unitsPreferences: { ...units, heightUnit: 'METRE' },
      equipment: equipmentList(100),
      batterySets: batterySets(100),
      savedLocations: savedLocations(100),
      workgroups: ridgeWorkgroups(now),
      projects: [
        { id: 1, name: 'Levee 2030', startDate: '2026-01-01T00:00:00.000Z', endDate: '2030-12-31T00:00:00.000Z' },
        { id: 2, name: 'Coast map', startDate: '2026-03-01T00:00:00.000Z', endDate: null },
      ],
      missionObjectives: [
        { id: 1, name: 'Mapping' },
        { id: 2, name: 'Rescue' },
      ],
    },
  );
};

const bayPatrol = (now: Date): OrganisationRecord => {
  const itself = { id: 14, name: 'Bay Patrol' };
  const permissions = ['MISSION_LIST', 'MISSION_VIEW', 'MISSION_INSTANT_MISSION'];
  return organisation(
    itself,
    [7],
    { roles: ['PILOT_INSTANT_MISSION'], permissions },
    {
      ...planning([version(408, { id: 48, name: 'Instant', authorities: [83] }, itself, now)]),
      featureFlags: ['notices'],
      settings: settings(null, null, 48),
    },
  );
};

const planOffice = (now: Date): OrganisationRecord => {
  const itself = { id: 17, name: 'Plan Office' };
  return organisation(
    itself,
    [7],
    { roles: ['PLANNER'], permissions: FULL.filter((permission) => permission !== 'MISSION_INSTANT_MISSION') },
    {
      ...planning([version(501, { id: 51, name: 'Simple flight', authorities: [83] }, itself, now)]),
      timeZone: 'UTC',
      unitsPreferences: null,
    },
  );
};

export const demoOrganisations = (now: Date, extra: number): OrganisationRecord[] => [
  organisation(
    { id: 11, name: 'Ann Lee' },
    [7],
    { roles: ['PILOT'], owner: true },
    { featureFlags: ['pushNotifications', 'orvaneAutoBackup'] },
  ),
  harbourWorks({ id: 12, name: 'Harbour Works' }, [7, 8], now),
  ridgeSurvey(now),
  bayPatrol(now),
  organisation(
    { id: 15, name: 'Quiet Hill' },
    [7, 9],
    { roles: ['READ_ONLY_HIDDEN'], permissions: [] },
    { setup: true },
  ),
  organisation({ id: 16, name: 'New Start' }, [7], { roles: ['PILOT'] }),
  planOffice(now),
  organisation(
    { id: 18, name: 'Ben Cole' },
    [8],
    { roles: ['PILOT'], owner: true },
    { featureFlags: ['pushNotifications'] },
  ),
  harbourWorks({ id: 19, name: 'Southern Tablelands Aerial Inspection and Mapping Services Pty Ltd' }, [7], now),
  ...Array.from({ length: extra }, (_, index) =>
    harbourWorks({ id: 101 + index, name: `Harbour Works ${index + 2}` }, [7], now),
  ),
];
