import type { FormResponse } from '@/features/documentation/types';
import { PropulsionSystem, ResourceStatus } from '@/features/maintenance/types';
import { LocationFeatureType } from '@/features/map/types';
import {
  type Approval,
  type DeviceEntry,
  type DisplayableMission,
  type MissionDiscussion,
  type MissionResult,
  MissionStatus,
  MissionType,
  type ServerSortie,
  type Sortie,
  TimeOfDay,
  VisualLineOfSight,
} from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { CoreRole, type Organisation, Permissions, Roles } from '@/features/organisations/types';
import type { ApprovalStatus, Craft, LocationType, Person } from '@/features/planMission/types';
import { SortieStatus } from '@/features/sortie/types';

// Whole records with plausible values; a test names only the fields that it is about.

export const DEVICE_ID = 'device-1';
const START = Date.parse('2026-12-01T00:00:00Z');
/** A time text, so many minutes after the beginning of December 2026. */
export const minute = (count: number): string => new Date(START + count * 60_000).toISOString();

export const buildPerson = (fields: Partial<Person> = {}): Person => ({
  id: 11,
  firstName: 'Ada',
  lastName: 'Okafor',
  ...fields,
});

export const buildCraft = (fields: Partial<Craft> = {}): Craft => ({
  id: 21,
  nickname: 'Kestrel',
  status: ResourceStatus.SERVICEABLE,
  isDummy: false,
  rpaTypeId: 31,
  manufacturerSerialNumber: 'M-21',
  internalSerialNumber: 'I-21',
  nfcUid: null,
  associatedBatterySetIdList: [],
  associatedEquipmentIdList: [],
  workgroupIdList: [],
  ...fields,
});

/** A flight as the device holds it. */
export const buildSortie = (fields: Partial<Sortie> = {}): Sortie => ({
  number: 1,
  status: SortieStatus.COMPLETED,
  craftId: 21,
  pilotId: 11,
  batterySetId: 41,
  equipmentIds: [],
  unlistedEquipmentIds: [],
  formResponses: {},
  dirty: false,
  ...fields,
});

export const buildServerSortie = (fields: Partial<ServerSortie> = {}): ServerSortie => ({
  id: 501,
  unsavedId: null,
  number: 1,
  status: SortieStatus.COMPLETED,
  craftId: 21,
  pilotId: 11,
  batterySetId: 41,
  equipmentIds: [],
  unlistedPilot: null,
  unlistedRpa: null,
  unlistedBatterySet: null,
  unlistedEquipment: [],
  formResponses: {},
  modificationTime: minute(0),
  ...fields,
});

export const buildFormResponse = (fields: Partial<FormResponse> = {}): FormResponse => ({
  name: null,
  formId: 61,
  formVersionId: 611,
  formName: 'Site check',
  localId: 'pre-mission-Mission-1-61',
  step: WorkflowStep.WFS_PRE_MISSION,
  requiringEntityType: 'Mission',
  requiringEntityId: 1,
  relatedEntityType: null,
  relatedEntityId: null,
  sections: [],
  values: { 1: ['yes'] },
  submittedTime: null,
  completed: true,
  needsSync: false,
  ...fields,
});

/** A message as the server lists it; with a `status`, one that was written on the device. */
export const buildMessage = (fields: Partial<MissionDiscussion> = {}): MissionDiscussion => {
  const issuedAt = fields.issuedAt ?? minute(0);
  return {
    missionId: 1,
    body: 'OK',
    issuedAt,
    sender: buildPerson(),
    ...(fields.status ? {} : { updatedAt: issuedAt }),
    ...fields,
  };
};

export const buildApproval = (fields: Partial<Approval> = {}): Approval => ({
  id: 71,
  authorityId: 81,
  authorityWorkflowVersionId: 82,
  status: 'APPROVED' as ApprovalStatus,
  conditions: ['Stay clear of the road'],
  maximumHeight: 400,
  messageFromApprover: null,
  requestedBy: buildPerson(),
  approvedBy: null,
  acceptedBy: null,
  requestTime: minute(0),
  resolutionTime: null,
  acceptTime: null,
  ...fields,
});

/** The entry that names this device as the present primary one. */
export const buildDeviceEntry = (fields: Partial<DeviceEntry> = {}): DeviceEntry => ({
  deviceIdentifier: DEVICE_ID,
  deviceName: 'Phone',
  role: 'PRIMARY_MISSION_DEVICE',
  startTime: minute(0),
  endTime: null,
  ...fields,
});

export const buildMission = (fields: Partial<DisplayableMission> = {}): DisplayableMission => ({
  id: 1,
  name: 'Bridge inspection',
  status: MissionStatus.READY_TO_FLY,
  type: MissionType.STANDARD,
  outcome: null,
  organisationId: 5,
  organisationName: 'Harbour Survey',
  featureLevel: 2,
  modelVersion: 2,
  isDummy: false,
  creationTime: minute(0),
  modificationTime: minute(0),
  readyTime: minute(0),
  actualStartTime: null,
  actualEndTime: null,
  missionDate: minute(60),
  missionEstimatedTime: 3600,
  timeZone: 'Australia/Sydney',
  timeOfDay: TimeOfDay.DAY,
  visualLineOfSight: VisualLineOfSight.VLOS,
  maximumHeight: 120,
  missionObjective: null,
  crewNotes: null,
  emergencyContacts: null,
  radioFrequencies: null,
  missionType: { id: 91, name: 'Inspection' },
  missionObjectiveType: null,
  project: null,
  workgroupId: null,
  missionContacts: [],
  missionRadioFrequencies: [],
  aerodromesOfInterest: [],
  missionWorkflowVersionId: 101,
  missionWorkflowVersion: { id: 101, workflowId: 100, workflowName: 'Standard', expired: false },
  additionalAuthorities: [],
  missionCrewDetails: [
    { role: { id: 1, name: 'Remote pilot in command', coreRole: CoreRole.PILOT_IN_COMMAND }, person: buildPerson() },
  ],
  craftIds: [21],
  craftNicknames: ['Kestrel'],
  crafts: [buildCraft()],
  equipment: [],
  rpaTypes: {
    31: {
      id: 31,
      make: 'Aero',
      model: 'K4',
      propulsionSystem: PropulsionSystem.ELECTRIC,
      compatibleBatteryTypeIdList: [],
    },
  },
  rpaTypeMaintenance: {},
  locationId: 111,
  locationName: 'North pier',
  location: {
    id: 111,
    name: 'North pier',
    organisationId: 5,
    type: 'MISSION' as LocationType,
    creationTime: minute(0),
    features: [
      {
        name: 'Flight Area',
        type: LocationFeatureType.FLIGHT_AREA,
        geometry: {
          type: 'Polygon',
          coordinates: [
            [
              [151, -34],
              [151.02, -34],
              [151.02, -33.98],
              [151, -33.98],
              [151, -34],
            ],
          ],
        },
      },
    ],
  },
  sorties: [],
  approvals: [],
  latestApproval: null,
  devices: [],
  serviceabilitySignoffs: [],
  unlistedPersonnel: [],
  unlistedRpas: [],
  unlistedBatterySets: [],
  unlistedEquipment: [],
  discussions: [],
  notams: [],
  missionNoticeList: [],
  noticeAcknowledgementList: [],
  airspaceAuthorisationList: [],
  attachments: [],
  flightAttachments: {},
  maintenanceLogs: [],
  availableActions: { canEdit: true, canDelete: false, canCancel: true, canComplete: false },
  ...fields,
});

/** A mission's working copy. The app's own conversion is not used, so that tests of it can compare with this. */
export const buildMissionResult = (fields: Partial<MissionResult> = {}): MissionResult => ({
  id: 1,
  status: MissionStatus.READY_TO_FLY,
  sorties: [],
  formResponses: {},
  syncing: false,
  dirty: false,
  approvalConditions: [],
  unlistedPersonnel: [],
  unlistedRpas: [],
  unlistedBatterySets: [],
  unlistedEquipment: [],
  serviceabilitySignoff: [],
  approvals: [],
  latestApproval: null,
  discussions: [],
  missionWorkflowVersion: { id: 101, workflowId: 100, workflowName: 'Standard', expired: false },
  noticeAcknowledgementList: [],
  modificationTime: minute(0),
  knownPlan: {
    missionId: fields.id ?? 1,
    readyTime: minute(0),
    missionWorkflowVersionId: 101,
    pilotId: buildPerson().id,
    ...{ actualStartTime: null, actualEndTime: null },
  },
  ...fields,
});

export const buildOrganisation = (fields: Partial<Organisation> = {}): Organisation => ({
  id: 5,
  name: 'Harbour Survey',
  timeZone: 'Australia/Sydney',
  personalOrganisation: false,
  owner: false,
  setup: true,
  featureFlags: [],
  permissions: [Permissions.MISSION_VIEW, Permissions.MISSION_LIST],
  roles: [Roles.PILOT],
  activeJurisdictions: [{ id: 1, identifier: 'AUS', name: 'Australia' }],
  settings: {
    defaultMissionWorkflowId: 100,
    defaultOperationTypeId: null,
    defaultMaximumHeight: null,
    instantMissionWorkflowId: null,
    instantMissionWorkflowValid: false,
  },
  unitsPreferences: null,
  ...fields,
});

const STATUSES = [MissionStatus.DRAFT, MissionStatus.READY_TO_FLY, MissionStatus.FLYING, MissionStatus.COMPLETED];

/** As many missions as a busy organisation has: every status, flights with messages, ids from 1. */
export const buildMissions = (count: number): DisplayableMission[] =>
  Array.from({ length: count }, (_, i) => {
    const id = i + 1;
    const status = STATUSES[i % STATUSES.length];
    const hasFlown = status === MissionStatus.FLYING || status === MissionStatus.COMPLETED;
    return buildMission({
      id,
      name: `Mission ${id}`,
      status,
      missionDate: minute(id * 30),
      sorties: hasFlown
        ? [1, 2, 3].map((number) => buildServerSortie({ id: id * 10 + number, number, startTime: minute(number) }))
        : [],
      discussions: hasFlown ? [buildMessage({ missionId: id, issuedAt: minute(id) })] : [],
    });
  });
