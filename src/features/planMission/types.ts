import type { MultiPolygon, Polygon } from 'geojson';
import type { AirspaceCheckSupport, PlannedCheck, Ruleset } from '@/features/airspace/types';
import type { DocumentationQuestion, FormResponse } from '@/features/documentation/types';
import type { PropulsionSystem, ResourceStatus } from '@/features/maintenance/types';
import type { Coordinate, LocationFeature, MapFeature } from '@/features/map/types';
import type { Approval, MissionId, MissionResult } from '@/features/missions/types';
import { TimeOfDay, VisualLineOfSight } from '@/features/missions/types';
import type { NotamId } from '@/features/notams/types';
import type { NoticeAcknowledgement, NoticeCriteria } from '@/features/notices/types';
import type { CoreRole } from '@/features/organisations/types';
import { locale } from '@/platform/locale';
import { randomId } from '@/platform/randomId';

export enum ApprovalStatus {
  DRAFT = 'DRAFT',
  PENDING = 'PENDING',
  BEING_REVIEWED = 'BEING_REVIEWED',
  APPROVED = 'APPROVED',
  ACCEPTED = 'ACCEPTED',
  REJECTED = 'REJECTED',
  CANCELLED = 'CANCELLED',
  REVISION_REQUIRED = 'REVISION_REQUIRED',
  REVOKED = 'REVOKED',
}

export enum LocationType {
  MISSION = 'MISSION',
  TEMPLATE = 'TEMPLATE',
  NOTICE = 'NOTICE',
}

// ---- the draft

export type MissionCrewEntry = { personId: number | null; missionRoleId: number | null };

export type NewMissionDetails = {
  /** Local identity until the server has given the draft an id; null in a draft built from a server mission. */
  unsavedMissionId: string | null;
  /** A number exactly when the draft is registered with the server. */
  missionId: MissionId | null;
  /** The first entry is the primary RPA; it is null while only additional ones are chosen. */
  craftIds: (number | null)[];
  isLegal: boolean;
  missionCrew: MissionCrewEntry[];
  crewNotes: string | null;
  missionObjective: string | null;
  missionTypeId: number | null;
  missionWorkflowVersionId: number | null;
  name: string | null;
  isDummy: boolean;
  /** 0 while no organisation is set. */
  organisationId: number | null;
  timeZone: string;
  missionDate: string;
  /** Seconds. */
  missionEstimatedTime: number;
  timeOfDay: TimeOfDay | null;
  visualLineOfSight: VisualLineOfSight | null;
  /** In the organisation's height unit. */
  maximumHeight: number | null;
  emergencyContacts: string | null;
  radioFrequencies: string | null;
  aerodromesOfInterest: unknown[];
  missionContacts: unknown[];
  missionRadioFrequencies: unknown[];
  equipmentIds: number[];
  modelVersion: number;
  notams: NotamId[];
  declareNoRelevantNotam: boolean;
  workgroupId?: number | null;
  projectId?: number | null;
  missionObjectiveTypeId?: number | null;
  locationId?: number | null;
  additionalAuthorityIds?: number[];
  noticeAcknowledgementList?: NoticeAcknowledgement[];
};

export const INITIAL_NEW_MISSION_DETAILS: NewMissionDetails = {
  unsavedMissionId: randomId(),
  missionId: null,
  craftIds: [],
  isLegal: true,
  missionCrew: [],
  crewNotes: null,
  missionObjective: null,
  missionTypeId: null,
  missionWorkflowVersionId: null,
  name: null,
  isDummy: false,
  organisationId: 0,
  timeZone: locale.timeZone(),
  missionDate: new Date().toISOString(),
  missionEstimatedTime: 3600,
  timeOfDay: TimeOfDay.DAY,
  visualLineOfSight: VisualLineOfSight.VLOS,
  maximumHeight: null,
  emergencyContacts: null,
  radioFrequencies: null,
  aerodromesOfInterest: [],
  missionContacts: [],
  missionRadioFrequencies: [],
  equipmentIds: [],
  modelVersion: 2,
  notams: [],
  declareNoRelevantNotam: false,
};

export type NewMissionLocation = {
  features: LocationFeature[];
  name: string | null;
  organisationId: number | null;
  centralCoordinate: Coordinate | null;
  featureCollection: MapFeature[] | null;
  /** Metres. */
  flightAreaRadius: number | null;
  /** Centre and flight area of the saved location that was chosen, with its id in `derivedFromId`. */
  backendLocationCenter: Coordinate | null;
  backendLocation: MapFeature | null;
  derivedFromId?: number;
  /**
   * Changed on the device since it was last saved to the server. A new draft then sends this location, and does not
   * copy the one in `locationId`.
   */
  dirty: boolean;
};

export const INITIAL_NEW_MISSION_LOCATION: NewMissionLocation = {
  features: [],
  name: null,
  organisationId: null,
  centralCoordinate: null,
  featureCollection: null,
  flightAreaRadius: null,
  backendLocationCenter: null,
  backendLocation: null,
  dirty: false,
};

/** Titles of the form's fields; `updateGeneralMissionDetails` names the field that it changes by them. */
export const PlanMissionTitles = {
  DEFAULT_SUBTITLE: 'Required',
  SUBTITLE_OPTIONAL: 'Optional',
  TITLE_OPERATION_TYPE: 'Operation Type',
  TITLE_WORKFLOW: 'Workflow',
  TITLE_RPA: 'RPA',
  TITLE_EQUIPMENT: 'Equipment',
  TITLE_CREW: 'Additional Crew',
  TITLE_MISSION_NAME: 'Mission Name',
  TITLE_WORKGROUP: 'Workgroup',
  TITLE_MISSION_NOTES: 'Mission Objective Description',
  TITLE_DUMMY_MISSION: 'Dummy Mission',
  TITLE_LOCATION_VALID: 'Location',
  TITLE_RPIC: 'Remote Pilot in Command',
  TITLE_CREW_NOTES: 'Crew Notes',
  TITLE_TIME_ZONE: 'Time Zone',
  TITLE_PLANNED_TIME: 'Planned Time',
  TITLE_ESTIMATED_TIME: 'Estimated Duration',
  TITLE_TIME_OF_DAY: 'Time of Day',
  TITLE_VISUAL_LINE_OF_SIGHT: 'Visual Line of Sight',
  TITLE_MAXIMUM_HEIGHT: 'Expected Maximum Height',
  TITLE_EMERGENCY_CONTACTS: 'Emergency Contacts',
  TITLE_RADIO_FREQUENCIES: 'Radio Frequencies',
  TITLE_PROJECT: 'Project',
  TITLE_MISSION_OBJECTIVES: 'Mission Objectives',
} as const;

/** The fields that `updateGeneralMissionDetails` changes, with what each takes. */
type GeneralMissionFields = {
  [PlanMissionTitles.TITLE_OPERATION_TYPE]: number | null;
  [PlanMissionTitles.TITLE_WORKFLOW]: number | null;
  [PlanMissionTitles.TITLE_RPA]: number | null;
  [PlanMissionTitles.TITLE_MISSION_NAME]: string | null;
  [PlanMissionTitles.TITLE_WORKGROUP]: number | null;
  [PlanMissionTitles.TITLE_MISSION_NOTES]: string | null;
  [PlanMissionTitles.TITLE_RPIC]: MissionCrewEntry;
  [PlanMissionTitles.TITLE_CREW_NOTES]: string | null;
  [PlanMissionTitles.TITLE_TIME_ZONE]: string;
  [PlanMissionTitles.TITLE_PLANNED_TIME]: string;
  [PlanMissionTitles.TITLE_ESTIMATED_TIME]: number;
  [PlanMissionTitles.TITLE_TIME_OF_DAY]: TimeOfDay;
  [PlanMissionTitles.TITLE_VISUAL_LINE_OF_SIGHT]: VisualLineOfSight;
  [PlanMissionTitles.TITLE_MAXIMUM_HEIGHT]: number | null;
  [PlanMissionTitles.TITLE_EMERGENCY_CONTACTS]: string | null;
  [PlanMissionTitles.TITLE_RADIO_FREQUENCIES]: string | null;
  [PlanMissionTitles.TITLE_PROJECT]: number | null;
  [PlanMissionTitles.TITLE_MISSION_OBJECTIVES]: number | null;
};

export type GeneralMissionEdit = {
  [T in keyof GeneralMissionFields]: { type: T; value: GeneralMissionFields[T] };
}[keyof GeneralMissionFields];

// ---- planning resources of an organisation

export type Person = { id: number; firstName: string; lastName: string };

/** A person with the membership fields, which are never copied into a mission's crew. */
export type PersonnelMember = Person & {
  roles: string[];
  hasLicence: boolean;
  canManage: boolean;
  active: boolean;
  owner: boolean;
  availableActions: Record<string, unknown>;
};

export type MissionRole = { id: number; name: string; coreRole: CoreRole | null };

/** An RPA as it stands in planning details and in missions. */
export type Craft = {
  id: number;
  nickname: string;
  status: ResourceStatus;
  isDummy: boolean;
  rpaTypeId: number;
  manufacturerSerialNumber: string;
  internalSerialNumber: string;
  nfcUid: string | null;
  associatedBatterySetIdList: number[];
  associatedEquipmentIdList: number[];
  workgroupIdList: number[];
};

export type RpaType = {
  id: number;
  make: string;
  model: string;
  propulsionSystem: PropulsionSystem;
  compatibleBatteryTypeIdList: number[];
};

export type Equipment = {
  id: number;
  name: string;
  status: ResourceStatus;
  isDummy: boolean;
  equipmentType: { equipmentCategory: EquipmentCategory };
};

export type EquipmentCategory = 'CONTROLLER' | 'CONTROL_ACCESSORIES' | 'PAYLOAD' | 'MONITOR' | 'BASE_STATION' | 'OTHER';

export type BatterySet = {
  id: number;
  name: string;
  status: ResourceStatus;
  isDummy: boolean;
  batteries: {
    manufacturerSerialNumber: string;
    batteryTypeMake: string;
    batteryTypeModel: string;
    batteryTypeId: number;
  }[];
};

export type MissionOperationType = { id: number; name: string };

export type Authority = {
  id: number;
  identifier: string;
  startDate: string;
  expiryDate: string | null;
  requiresApproval: boolean;
  organisation: { id: number; name: string };
  authorityType: AuthorityType | null;
};

export type AuthorityType = {
  name: string;
  abbreviation: string;
  isPrimary: boolean;
  hasIdentifier: boolean;
  identifierLabel: string;
  hasExpiry: boolean;
  jurisdiction?: {
    id: number;
    identifier: string;
    name: string;
    boundary?: Polygon | MultiPolygon;
    airspaceCheckSupport: AirspaceCheckSupport;
  };
  ruleset?: Ruleset;
};

/** The primary authority of a workflow. */
export type DelegatedAuthority = Authority;

/** One version of a mission workflow. */
export type MissionWorkflow = {
  /** The version's id; `workflowId` is the same across versions. */
  id: number;
  workflowId: number;
  workflowName: string;
  expired: boolean;
  workgroupIdList?: number[];
  delegatedAuthorityId?: number;
  additionalAuthorityIds?: number[];
  /** Null in a workflow that may be flown anywhere; a workflow without the field is not offered. */
  delegatedAuthority?: DelegatedAuthority | null;
  additionalAuthorities?: Authority[];
};

export type MissionPlanningDetails = {
  /** Null in the placeholder that keeps the list from being empty. */
  organisationId: number | null;
  aircrafts: Craft[];
  rpaTypeList: RpaType[];
  missionTypes: MissionOperationType[];
  missionWorkflows: MissionWorkflow[];
  hasMissionWorkflows: boolean;
  missionRoles: MissionRole[];
  personnel: PersonnelMember[];
  equipmentList: Equipment[];
};

export type WorkflowPickerItem = {
  /** The workflow version's id. */
  id: number;
  label: string;
  workflowId: number;
  workgroupIdList?: number[];
};

// ---- commands to the server

export type DraftMissionCommand = Omit<NewMissionDetails, 'unsavedMissionId' | 'missionId'>;

export type DraftMissionCreateCommand = {
  mission: DraftMissionCommand;
  /** Null when the draft uses a saved location. */
  location: Pick<NewMissionLocation, 'features' | 'name' | 'organisationId'> | null;
  noticeAcknowledgementList: Pick<NoticeAcknowledgement, 'noticeId' | 'acknowledgementTime'>[];
};

export type DraftMissionUpdateCommand = {
  updatingMissionCommand: Partial<Omit<DraftMissionCommand, 'modelVersion'>>;
  updatingLocation: Pick<NewMissionLocation, 'features' | 'name' | 'derivedFromId'>;
};

export type SubmitMissionApprovalCommand = { formResponses: FormResponse[] };

/** Approvals that wait to be submitted again, by the mission's server id. Only the first key is ever read. */
export type MissionApprovalsRequireResubmit = Record<
  string,
  {
    /** Ids of the approvals whose submission failed. */
    resubmit: number[];
    approvals: Approval[];
    submitMissionApprovalCommand: SubmitMissionApprovalCommand;
  }
>;

// ---- registers of RPAs and pilots

export enum RegisterStatus {
  PENDING = 'PENDING',
  ACTIVE = 'ACTIVE',
  SUSPENDED = 'SUSPENDED',
  EXPIRED = 'EXPIRED',
  NOT_ON_REGISTER = 'NOT_ON_REGISTER',
  NOT_AVAILABLE = 'NOT_AVAILABLE',
  REGISTER_DISABLED = 'REGISTER_DISABLED',
}

export enum EnforcementOutcome {
  PASS = 'PASS',
  ADVISE = 'ADVISE',
  BLOCK = 'BLOCK',
}

export enum RegisterFetchScope {
  ALL = 'all',
  PERSONNEL_MISSION = 'personnelMission',
  RPA_AND_PERSONNEL = 'rpaAndPersonnel',
  RPA = 'rpa',
  PERSONNEL = 'personnel',
}

/** The status of an RPA or a person. */
export type EntityRegisterStatus = {
  entityId: number;
  registerStatus: RegisterStatus;
  enforcementOutcome?: EnforcementOutcome;
};

/** The statuses of a pilot of the planned mission, by the RPAs that they apply to. */
export type MissionRegisterStatus = {
  entityId: number;
  registerStatusGroupList: {
    registerStatus: RegisterStatus;
    enforcementOutcome?: EnforcementOutcome;
    rpaIdList: number[];
  }[];
};

export type RegisterStatusEntry = EntityRegisterStatus | MissionRegisterStatus;

export type OrgRegisterStatuses = {
  managingOrganisationId: number;
  rpaRegisterStatuses: RegisterStatusEntry[];
  personnelRegisterStatuses: RegisterStatusEntry[];
  personnelMissionRegisterStatuses: RegisterStatusEntry[];
  rpaRegisterFetchError: boolean;
  personnelRegisterFetchError: boolean;
  personnelMissionRegisterFetchError: boolean;
  hasFetchedPersonnelMissionRegisters?: boolean;
};

export type RegisterFetchOptions = {
  missionCrew?: MissionCrewEntry[];
  rpaIds?: number[];
  scope?: RegisterFetchScope;
  forceRefetch?: boolean;
};

export type RegisterFetchParams = {
  authorityIds: number[];
  unfetchedRpaIds: number[];
  selectedRpaIds: number[];
  personIds: number[];
  managingOrganisationId: number;
  timeOfDay: TimeOfDay | null;
  visualLineOfSight: VisualLineOfSight | null;
};

// ---- the gate before Fly and Submit

/** Everything that the register statuses of a mission's pilots depend on. */
export type PilotQuestion = {
  authorityIds: number[];
  managingOrganisationId: number;
  personIds: number[];
  rpaIds?: number[];
  timeOfDay?: TimeOfDay | null;
  visualLineOfSight?: VisualLineOfSight | null;
};

/** The questions that the gate asks the server. An answer counts only for the question that it was given to. */
export type GateQuestions = {
  airspace?: PlannedCheck;
  notices?: NoticeCriteria;
  pilots?: PilotQuestion;
  documentation?: DocumentationQuestion;
};

/** The reasons that may keep a plan from being flown; true if they do. */
export type FlyGateTerms = {
  saving: boolean;
  noMissionType: boolean;
  noWorkflow: boolean;
  workflowNotMatched: boolean;
  noAircraft: boolean;
  noCrew: boolean;
  noName: boolean;
  documentationIncomplete: boolean;
  locked: boolean;
  locationInvalid: boolean;
  noticesNotAcknowledged: boolean;
  blockingNotices: boolean;
  registerBlocks: boolean;
  unclearNumber: boolean;
};

export type FlyGateDiagnostics = {
  missionId?: MissionId;
  evaluatedAt: string;
  isDisabled: boolean;
  blocking: (keyof FlyGateTerms)[];
  notices: { id: number; requirement: 'ACKNOWLEDGE' | 'BLOCK'; localAck: boolean; serverAck: boolean }[];
};

// ---- the slice

/** Lists whose entries are edited one by one, because the office may change another entry at the same time. */
export type PlanList = 'missionCrew' | 'craftIds' | 'equipmentIds';

/**
 * A part of the plan that is edited, kept and sent by itself. An entry of a list has the id of its person, RPA or
 * equipment, as in `missionCrew:12`. `craftIds:0` is the choice of the first RPA. `radius` is that of a circular
 * flight area, whose centre the office may change.
 */
export type PlanField = keyof NewMissionDetails | 'location' | 'radius' | `${PlanList}:${number}`;

export type PlanMissionState = {
  /** At most one entry per organisation. */
  missionPlanningDetails: MissionPlanningDetails[];
  newMissionLocation: NewMissionLocation;
  newMissionDetails: NewMissionDetails;
  /** Identifier of the jurisdiction at the draft's location. */
  jurisdiction?: string;
  /** Identifier of the ruleset chosen for the draft. */
  ruleset?: string;
  /** True for a submitted draft, which cannot be edited. */
  isLocked: boolean;
  /** The fields that the crew has changed since the plan was opened or stored. */
  editedFields: PlanField[];
  /**
   * The plan without these edits, kept up to date with the server's copy. A field that is changed back to its value
   * here is no longer an edit.
   */
  unedited?: Pick<MissionResult, 'draftDetails' | 'draftLocation'>;
  /** The fields that the form has filled in by itself. A saved draft stores them only with "Fly" or "Submit". */
  filledInFields: PlanField[];
  /** The time zone last set for planning; fresh drafts begin with it. Empty until then. */
  serverTimezone: string;
  /** Whether the crew or a saved plan has set the time zone. No airspace check changes it until the plan is moved. */
  isTimeZoneGiven: boolean;
  fromCreateNewMission: boolean;
  missionApprovalsRequireResubmit: MissionApprovalsRequireResubmit | null;
  registers: OrgRegisterStatuses[];
  /** Whether the plan was begun from the mission list, with the default flight-area radius. Not stored. */
  missionStartedInOrvane: boolean;
  flyGateDiagnostics: FlyGateDiagnostics | null;
  /** The inputs of the form that hold text that cannot be read as a number. Not stored. */
  unclearInputs: string[];
  /** The questions to which the device holds the answers. Not stored. */
  answered: GateQuestions;
  /** The questions that are being asked again. The gate uses the old answers until then. Not stored. */
  aged: GateQuestions;
  /** The questions that the server has not answered in time. The gate then uses what the device holds. Not stored. */
  givenUp: GateQuestions;
};

export const initialPlanMissionState: PlanMissionState = {
  missionPlanningDetails: [
    {
      aircrafts: [],
      missionRoles: [],
      missionWorkflows: [],
      missionTypes: [],
      equipmentList: [],
      hasMissionWorkflows: false,
      personnel: [],
      rpaTypeList: [],
      organisationId: null,
    },
  ],
  newMissionLocation: INITIAL_NEW_MISSION_LOCATION,
  newMissionDetails: INITIAL_NEW_MISSION_DETAILS,
  isLocked: false,
  editedFields: [],
  filledInFields: [],
  serverTimezone: '',
  isTimeZoneGiven: false,
  fromCreateNewMission: false,
  missionApprovalsRequireResubmit: null,
  registers: [],
  missionStartedInOrvane: false,
  flyGateDiagnostics: null,
  unclearInputs: [],
  answered: {},
  aged: {},
  givenUp: {},
};
