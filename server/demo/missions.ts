import { TZDate } from '@date-fns/tz';
import dayjs from 'dayjs';
import type { Geometry, LineString } from 'geojson';
import { box, circleAround, type Place, squareAround } from '../geometry';
import { authorisationFor } from '../rules/authorisations';
import { applyFields, blankMission, findNotam, placeMission } from '../rules/missionRecord';
import type { Approval, Attachment, LocationFeature, Message, Person, ServerSortie, Time, TimeOfDay } from '../types';
import type { MissionRecord, OrganisationRecord } from '../world';
import { siteNamed, TREATMENT_PLANT } from './map/town';
import { flightArea, TIME_ZONE } from './organisations';
import { authorityVersionOf } from './paperwork';
import { olga, personOf } from './people';
import { places } from './places';

/** Added to a mission's id to get the id of its location, so that the two do not overlap. */
const LOCATION_IDS = 100_000;
const ANN = 7;
const BEN = 8;

type Plan = {
  id: number;
  name: string;
  organisationId?: number;
  /** Days from today. */
  day?: number;
  /** The hour in the town's time zone. */
  hour?: number;
  pilotId?: number;
  secondPilotId?: number;
  versionId?: number;
  craftIds?: number[];
  equipmentIds?: number[];
  at?: Place;
  features?: LocationFeature[];
  locationName?: string;
  objective?: string;
  crewNotes?: string;
  typeId?: number;
  isDummy?: boolean;
  timeOfDay?: TimeOfDay;
  additionalAuthorityIds?: number[];
  more?: (mission: MissionRecord) => Partial<MissionRecord>;
};

const minutesAgo = (now: Date, minutes: number): Time => dayjs(now).subtract(minutes, 'minute').toISOString();

const startOf = (now: Date, { day = 1, hour = 9 }: Pick<Plan, 'day' | 'hour'>): Time => {
  const today = new TZDate(now, TIME_ZONE);
  const start = new TZDate(today.getFullYear(), today.getMonth(), today.getDate() + day, hour, TIME_ZONE);
  return new Date(start.getTime()).toISOString();
};

const missionOf = (organisations: OrganisationRecord[], now: Date, plan: Plan): MissionRecord => {
  const { organisationId = 12, pilotId = ANN, at = siteNamed(plan.locationName) ?? places.home } = plan;
  const organisation = organisations.find(({ id }) => id === organisationId);
  if (!organisation) throw new Error(`There is no organisation ${organisationId}.`);
  const mission = blankMission(organisation, {
    id: plan.id,
    locationId: plan.id + LOCATION_IDS,
    creatorId: pilotId,
    now: now.toISOString(),
  });
  applyFields(
    mission,
    {
      name: plan.name,
      missionTypeId: plan.typeId ?? 1,
      missionWorkflowVersionId: plan.versionId ?? 201,
      missionCrew: [
        { personId: pilotId, missionRoleId: 1 },
        { personId: plan.secondPilotId, missionRoleId: 2 },
      ],
      craftIds: plan.craftIds ?? [41],
      equipmentIds: plan.equipmentIds ?? [],
      missionObjective: plan.objective ?? null,
      crewNotes: plan.crewNotes ?? null,
      isDummy: plan.isDummy ?? false,
      additionalAuthorityIds: plan.additionalAuthorityIds ?? [],
      missionDate: startOf(now, plan),
      missionEstimatedTime: 3600,
      timeOfDay: plan.timeOfDay ?? 'DAY',
      visualLineOfSight: 'VLOS',
      maximumHeight: organisation.unitsPreferences?.heightUnit === 'METRE' ? 90 : 300,
      emergencyContacts: 'Emergency services 000\nOlga Reed, office: +61 2 5550 1121',
      radioFrequencies: 'CTAF 126.7',
    },
    organisation,
  );
  placeMission(mission, { name: plan.locationName ?? plan.name, features: plan.features ?? [flightArea(at)] });
  const planned = dayjs(now).startOf('hour').subtract(4, 'day');
  const ready = {
    status: 'READY_TO_FLY' as const,
    creationTime: planned.toISOString(),
    readyTime: planned.add(2, 'hour').toISOString(),
  };
  return { ...mission, ...ready, ...plan.more?.({ ...mission, ...ready }) };
};

const draft = { status: 'DRAFT', readyTime: null } as const;

const approval = (id: number, authorityId: number, more: Partial<Approval>): Approval => ({
  id,
  authorityId,
  authorityWorkflowVersionId: authorityVersionOf(authorityId)?.id ?? 0,
  status: 'PENDING',
  conditions: [],
  maximumHeight: null,
  messageFromApprover: null,
  requestedBy: personOf(ANN) ?? null,
  approvedBy: null,
  acceptedBy: null,
  requestTime: null,
  resolutionTime: null,
  acceptTime: null,
  ...more,
});

const message = (missionId: number, sender: Person, issuedAt: Time, body: string): Message => ({
  missionId,
  body,
  issuedAt,
  updatedAt: issuedAt,
  sender,
});

const sortie = (id: number, startTime: Time, more: Partial<ServerSortie>): ServerSortie => ({
  id,
  unsavedId: null,
  number: 1,
  status: 'COMPLETED',
  craftId: 41,
  pilotId: ANN,
  batterySetId: 61,
  equipmentIds: [],
  startTime,
  modificationTime: startTime,
  formResponses: {},
  unlistedPilot: null,
  unlistedRpa: null,
  unlistedBatterySet: null,
  unlistedEquipment: [],
  ...more,
});

const flown = (startTime: Time, seconds: number) => {
  const endTime = dayjs(startTime).add(seconds, 'second').toISOString();
  return {
    endTime,
    modificationTime: endTime,
    duration: seconds,
    durationSource: 'TIMER',
    flightIssueStatus: 'NO_ISSUES',
  } as const;
};

const attachment = (id: number, name: string, contentType: string, uploadTime: Time): Attachment => ({
  id,
  attachmentVersionId: id,
  name,
  description: null,
  purpose: null,
  contentType,
  requirementId: null,
  uploadTime,
});

/** One feature of every kind, side by side around a bridge. */
const bridgeFeatures = ([longitude, latitude]: Place): LocationFeature[] => {
  const at = (column: number, row: number): Place => [longitude + column * 0.0012, latitude + row * 0.001];
  const feature = (name: string, type: string, geometry: Geometry, properties = {}): LocationFeature => ({
    name,
    type,
    geometry,
    properties,
  });
  const line = (column: number, row: number): LineString => ({
    type: 'LineString',
    coordinates: [at(column, row), at(column + 0.6, row + 0.2)],
  });
  const area = (name: string, type: string, column: number, row: number) =>
    feature(name, type, squareAround(at(column, row), 70));
  const point = (name: string, type: string, column: number, row: number) =>
    feature(name, type, { type: 'Point', coordinates: at(column, row) });
  const offset = (name: string, type: string, column: number, row: number) => {
    const [west, south] = at(column, row - 0.15);
    const [east, north] = at(column + 0.6, row + 0.35);
    return feature(name, type, {
      type: 'GeometryCollection',
      geometries: [line(column, row), box([west, south, east, north])],
    });
  };
  const circle = (name: string, type: string, column: number, row: number, radiusMetres: number) => {
    const centre = at(column, row);
    const geometries = [circleAround(centre, radiusMetres), { type: 'Point' as const, coordinates: centre }];
    return feature(name, type, { type: 'GeometryCollection', geometries }, { radiusMetres });
  };
  return [
    area('Bridge deck', 'FLIGHT_AREA', 0, 0),
    area('Loose cables', 'DANGER', 1, 0),
    area('Nesting birds', 'NO_FLY', 2, 0),
    area('North pier', 'AREA_OF_INTEREST', 3, 0),
    point('East bank', 'TAKEOFF', -0.8, 0.9),
    point('West bank', 'LANDING', 1.5, 0.9),
    point('Car park', 'TAKEOFF_LANDING', 3.8, 0.9),
    point('Pilot', 'RP', 3.8, 2.7),
    point('Observer', 'OBSERVER', -0.8, 2.7),
    point('Cracked bearing', 'POINT_OF_INTEREST', 1.7, 2.7),
    feature('Along the deck', 'FLIGHT_PATH_LINE', line(2, 2)),
    feature('Power line', 'GENERAL_LINE', line(3, 2)),
    offset('South span', 'OFFSET_FLIGHT_AREA', 0, 3),
    offset('Ferry lane', 'OFFSET_DANGER_AREA', 1, 3),
    offset('Railway', 'OFFSET_NO_FLY_AREA', 2, 3),
    circle('Tower top', 'CIRCLE_FLIGHT_AREA', 0, 4, 50),
    circle('Crane', 'CIRCLE_DANGER_AREA', 1, 4, 30),
    circle('Playground', 'CIRCLE_NO_FLY_AREA', 2, 4, 40),
    circle('Waterline', 'CIRCLE_AREA_OF_INTEREST', 3, 4, 25),
  ];
};

const damSurvey: Omit<Plan, 'id'> = {
  name: 'Dam survey',
  hour: 15,
  locationName: 'Dam wall',
  objective: 'Photograph the whole face of the dam wall for the yearly report.',
  crewNotes: 'Park at the lookout. The gate code is at the office.',
};

const plansOf = (now: Date): Plan[] => {
  const twoDaysAgo = startOf(now, { day: -2 });
  const minutesLater = (minutes: number) => dayjs(twoDaysAgo).add(minutes, 'minute').toISOString();
  const uma = { id: 'a3c1f0de-3002-4b7a-9a51-0f6d2c1e7b01', firstName: 'Uma', lastName: 'Fox' };
  const loanDrone = { id: 'a3c1f0de-3002-4b7a-9a51-0f6d2c1e7b02', name: 'Loan Drone' };
  return [
    { id: 1001, ...damSurvey },
    {
      id: 1002,
      name: 'Bridge forms',
      hour: 13,
      secondPilotId: BEN,
      versionId: 202,
      typeId: 2,
      craftIds: [41, 42],
      equipmentIds: [71, 72, 73, 74],
      features: bridgeFeatures(siteNamed('Ferry Road bridge') ?? places.home),
      locationName: 'Ferry Road bridge',
      objective: 'Inspect the bearings and cables of the bridge.',
      crewNotes: 'The bridge stays open to traffic. Keep to the river side.',
    },
    {
      id: 1003,
      name: 'Crane lift',
      hour: 11,
      versionId: 203,
      typeId: 2,
      at: places.cranes,
      locationName: 'East bank yard',
      objective: 'Film the lift of the new lock gate for the client.',
      more: () => ({
        readyTime: minutesAgo(now, 120),
        approvals: [
          approval(2003, 81, {
            status: 'APPROVED',
            conditions: ['Stay 50 metres away from both cranes.', 'Land when the siren sounds.'],
            maximumHeight: 300,
            messageFromApprover: 'Good plan. Call the yard office before the first takeoff.',
            approvedBy: olga,
            requestTime: minutesAgo(now, 300),
            resolutionTime: minutesAgo(now, 120),
          }),
        ],
        notams: [findNotam({ id: 'A0101/26' }) ?? []].flat(),
      }),
    },
    {
      id: 1004,
      name: 'Roof draft',
      objective: 'Check the tiles of the town hall after the hail.',
      locationName: 'Town hall',
      typeId: 2,
      more: () => draft,
    },
    {
      id: 1005,
      name: 'Quarry permit',
      versionId: 203,
      locationName: 'North quarry',
      objective: 'Measure the volume of the new pit.',
      more: () => ({
        ...draft,
        approvals: [approval(2005, 81, { requestTime: minutesAgo(now, 200) })],
        discussions: [
          message(1005, olga, minutesAgo(now, 180), 'Thanks, Ann. Which side of the quarry do you take off from?'),
          message(1005, olga, minutesAgo(now, 60), 'I am waiting for the quarry master. You will hear from me today.'),
        ],
      }),
    },
    {
      id: 1006,
      name: 'Ferry wake',
      objective: 'Film how far the wake of the new ferry reaches.',
      pilotId: BEN,
      locationName: 'Ferry pier',
      more: () => ({ status: 'ON_SITE', actualStartTime: minutesAgo(now, 20) }),
    },
    {
      id: 1007,
      name: 'Pylon run',
      day: -2,
      typeId: 2,
      locationName: 'Pylons 1 to 9',
      objective: 'Look for cracked insulators.',
      more: () => ({
        status: 'COMPLETED',
        outcome: 'COMPLETED',
        readyTime: minutesLater(-600),
        actualStartTime: twoDaysAgo,
        actualEndTime: minutesLater(70),
        unlistedPersonnel: [uma],
        unlistedRpas: [loanDrone],
        sorties: [
          sortie(3001, minutesLater(10), {
            ...flown(minutesLater(10), 1080),
            notes: 'Insulator on pylon 7 is cracked.',
          }),
          sortie(3002, minutesLater(40), {
            ...flown(minutesLater(40), 720),
            number: 2,
            pilotId: null,
            craftId: null,
            batterySetId: null,
            unlistedPilot: uma,
            unlistedRpa: loanDrone,
          }),
        ],
        attachments: [
          attachment(4001, 'Site plan.png', 'image/png', minutesLater(-500)),
          attachment(4002, 'Notes.txt', 'text/plain', minutesLater(65)),
        ],
        flightAttachments: { 3001: [attachment(4003, 'After landing.png', 'image/png', minutesLater(30))] },
        maintenanceLogs: [
          {
            id: 6001,
            resourceCategory: 'CRAFT',
            resourceId: 41,
            safeToUse: true,
            requestTime: minutesLater(35),
            activities: [
              {
                tasks: [
                  {
                    notes: 'Small nick at the tip, replaced with a new one.',
                    taskType: { id: 2, name: 'Replace' },
                    component: { id: 1, designation: 'Front left', componentType: { name: 'Propeller' } },
                  },
                ],
              },
            ],
          },
        ],
      }),
    },
    {
      id: 1008,
      name: 'Storm check',
      objective: 'See where water stood behind the levee.',
      day: -3,
      locationName: 'Levee gate',
      more: () => ({ status: 'CANCELLED' }),
    },
    { id: 1009, name: 'Pipeline', day: -3, more: () => ({ status: 'FINALISED', outcome: 'COMPLETED' }) },
    { id: 1010, name: 'Old draft', day: -3, more: () => ({ ...draft, status: 'DELETED' }) },
    {
      id: 1011,
      name: 'Newer app',
      objective: 'Thermal pictures of the solar farm.',
      more: () => ({ featureLevel: 3 }),
    },
    {
      id: 1012,
      name: 'Night patrol',
      objective: 'Look for boats without lights inside the harbour wall.',
      versionId: 202,
      craftIds: [43],
      timeOfDay: 'NIGHT',
      hour: 1,
      locationName: 'Harbour wall',
      more: () => ({ status: 'PREPARED' }),
    },
    {
      id: 1013,
      name: 'Depot',
      objective: 'Survey the depot for the new charging lanes.',
      versionId: 202,
      locationName: 'Bus depot',
      more: () => ({ status: 'ACTIVATED' }),
    },
    {
      id: 1014,
      name: 'Levee',
      objective: 'Map the crest of the levee.',
      pilotId: BEN,
      locationName: 'Levee, kilometre 4',
      more: () => ({
        status: 'FLYING',
        actualStartTime: minutesAgo(now, 30),
        sorties: [sortie(3003, minutesAgo(now, 10), { status: 'STARTED', pilotId: BEN })],
        devices: [
          {
            deviceIdentifier: 'demo-tablet',
            deviceName: 'Office tablet',
            role: 'PRIMARY_MISSION_DEVICE',
            startTime: minutesAgo(now, 30),
            endTime: null,
          },
        ],
      }),
    },
    {
      id: 1015,
      name: 'Wharf',
      objective: 'Inspect the fenders of wharf 3.',
      pilotId: BEN,
      locationName: 'Wharf 3',
      more: () => ({
        status: 'DONE_FLYING',
        actualStartTime: minutesAgo(now, 60),
        sorties: [sortie(3004, minutesAgo(now, 45), { ...flown(minutesAgo(now, 45), 900), pilotId: BEN })],
      }),
    },
    {
      id: 1016,
      name: 'Tower',
      objective: 'Inspect the aerials at the top of the tower.',
      at: places.conditions,
      locationName: 'Radio tower',
      more: (mission) => ({
        airspaceAuthorisationList: [
          authorisationFor(mission, {
            id: 55,
            updateTime: minutesAgo(now, 180),
            conditionList: ['Keep a listening watch on 118.7.'],
          }),
          authorisationFor(mission, {
            id: 56,
            status: 'REJECTED',
            validity: 'INVALID',
            updateTime: minutesAgo(now, 120),
            messageList: [
              {
                from: 'Airspace desk',
                updateTime: minutesAgo(now, 120),
                message: 'Too close to the evening arrivals.',
              },
            ],
          }),
        ],
      }),
    },
    {
      id: 1017,
      name: 'Border line',
      objective: 'Map the fence along the border.',
      versionId: 206,
      at: places.newZealand,
      locationName: 'Border fence',
      more: (mission) => ({
        ...draft,
        airspaceAuthorisationList: [
          authorisationFor(mission, {
            id: 57,
            authorisationType: 'NZL_AIRSHARE',
            updateTime: minutesAgo(now, 100),
          }),
        ],
      }),
    },
    {
      id: 1018,
      name: 'Late start',
      objective: 'Photograph the mill before it is pulled down.',
      day: -1,
      locationName: 'Old mill',
    },
    {
      id: 1019,
      name: 'Practice',
      objective: 'Takeoffs, landings and flying a square by hand.',
      typeId: 3,
      craftIds: [45],
      isDummy: true,
      locationName: 'Training field',
    },
    {
      id: 1020,
      name: 'Second permit',
      objective: 'Inspect the gates of the spillway.',
      locationName: 'Dam spillway',
      additionalAuthorityIds: [82],
      more: () => draft,
    },
    {
      id: 1021,
      name: 'Stormwater outfall and embankment condition inspection, stage 2',
      hour: 10,
      typeId: 2,
      objective:
        'Photograph the outfall and the banks of all three ponds, and compare them with the pictures of stage 1.',
      locationName: TREATMENT_PLANT,
    },
    {
      id: 1101,
      name: 'Ridge line',
      objective: 'Map the path along the ridge.',
      organisationId: 13,
      versionId: 301,
      craftIds: [51],
      locationName: 'North ridge',
    },
    {
      id: 1102,
      name: 'Ridge forms',
      objective: 'Survey the ridge for the new lookout.',
      organisationId: 13,
      versionId: 302,
      craftIds: [51, 52],
      locationName: 'North ridge',
    },
    {
      id: 1103,
      name: 'Ridge permit',
      objective: 'Inspect the masts of the weather station.',
      organisationId: 13,
      versionId: 304,
      craftIds: [51],
      locationName: 'Weather station',
      more: () => draft,
    },
  ];
};

export const demoMissions = (organisations: OrganisationRecord[], now: Date, extra: number): MissionRecord[] =>
  [
    ...plansOf(now),
    ...Array.from({ length: extra }, (_, index) => ({ id: 1201 + index, ...damSurvey, day: 1 + index })),
  ].map((plan) => missionOf(organisations, now, plan));
