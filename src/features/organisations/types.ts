import type { Notice } from '@/features/notices/types';
import type { BatterySet } from '@/features/planMission/types';

export enum Roles {
  PLANNER = 'PLANNER',
  RCP = 'RCP',
  ADMIN = 'ADMIN',
  BILLING_ADMIN = 'BILLING_ADMIN',
  PILOT = 'PILOT',
  PILOT_PLANNER = 'PILOT_PLANNER',
  PILOT_SUBMITTER = 'PILOT_SUBMITTER',
  PILOT_CREW_PLANNER = 'PILOT_CREW_PLANNER',
  PILOT_INSTANT_MISSION = 'PILOT_INSTANT_MISSION',
  FLIGHT_LOG_COLLECTION_ORGANISATION = 'FLIGHT_LOG_COLLECTION_ORGANISATION',
  FLIGHT_LOG_COLLECTION_OWN = 'FLIGHT_LOG_COLLECTION_OWN',
  MAINTENANCE_CONTROLLER = 'MAINTENANCE_CONTROLLER',
  MAINTENANCE_PERSON = 'MAINTENANCE_PERSON',
  MAINTENANCE_PERSON_EXTERNAL = 'MAINTENANCE_PERSON_EXTERNAL',
  STUDENT = 'STUDENT',
  OBSERVER = 'OBSERVER',
  READ_ONLY = 'READ_ONLY',
  READ_ONLY_HIDDEN = 'READ_ONLY_HIDDEN',
}

export enum Permissions {
  CRAFT_EDIT = 'CRAFT_EDIT',
  CRAFT_ADD = 'CRAFT_ADD',
  CRAFT_LIST = 'CRAFT_LIST',
  CRAFT_VIEW = 'CRAFT_VIEW',
  LOCATION_EDIT = 'LOCATION_EDIT',
  LOCATION_ADD = 'LOCATION_ADD',
  LOCATION_VIEW = 'LOCATION_VIEW',
  LOCATION_LIST = 'LOCATION_LIST',
  MISSION_LIST = 'MISSION_LIST',
  MISSION_VIEW = 'MISSION_VIEW',
  MISSION_APPROVE = 'MISSION_APPROVE',
  MISSION_SUBMIT = 'MISSION_SUBMIT',
  MISSION_ADD = 'MISSION_ADD',
  MISSION_EDIT = 'MISSION_EDIT',
  MISSION_ADD_OWN = 'MISSION_ADD_OWN',
  MISSION_INSTANT_MISSION = 'MISSION_INSTANT_MISSION',
  MISSION_MANAGE = 'MISSION_MANAGE',
  BATTERY_ADD = 'BATTERY_ADD',
  BATTERY_EDIT = 'BATTERY_EDIT',
  BATTERY_LIST = 'BATTERY_LIST',
  BATTERYSET_ADD = 'BATTERYSET_ADD',
  BATTERYSET_EDIT = 'BATTERYSET_EDIT',
  BATTERYSET_LIST = 'BATTERYSET_LIST',
  ORGANISATION_ACCESS = 'ORGANISATION_ACCESS',
  ORGANISATION_VIEW = 'ORGANISATION_VIEW',
  ORGANISATION_EDIT = 'ORGANISATION_EDIT',
  FLIGHT_OPERATIONS_CONFIGURATION = 'FLIGHT_OPERATIONS_CONFIGURATION',
  FLIGHT_OPERATIONS_CONFIGURATION_VIEW = 'FLIGHT_OPERATIONS_CONFIGURATION_VIEW',
  PERSON_ADD = 'PERSON_ADD',
  PERSON_EDIT = 'PERSON_EDIT',
  PERSON_LIST = 'PERSON_LIST',
  DOCUMENTATION_ADD = 'DOCUMENTATION_ADD',
  DOCUMENTATION_EDIT = 'DOCUMENTATION_EDIT',
  MAINTENANCE_LIST = 'MAINTENANCE_LIST',
  MAINTENANCE_REQUEST = 'MAINTENANCE_REQUEST',
  MAINTENANCE_MANAGE = 'MAINTENANCE_MANAGE',
  MAINTENANCE_PERFORM = 'MAINTENANCE_PERFORM',
  FLIGHT_LOG_UPLOAD = 'FLIGHT_LOG_UPLOAD',
  FLIGHT_LOG_MANAGE = 'FLIGHT_LOG_MANAGE',
  FLIGHT_LOG_LIST = 'FLIGHT_LOG_LIST',
  FLIGHT_LOG_COLLECTION_MANAGE = 'FLIGHT_LOG_COLLECTION_MANAGE',
  FLIGHT_LOG_COLLECTION_OWN = 'FLIGHT_LOG_COLLECTION_OWN',
  TASK_LIST = 'TASK_LIST',
  TASK_ADD = 'TASK_ADD',
  TASK_EDIT = 'TASK_EDIT',
}

/** The core role behind a role in a mission's crew. */
export enum CoreRole {
  PILOT = 'PILOT',
  PILOT_IN_COMMAND = 'PILOT_IN_COMMAND',
}

export type OrganisationSettings = {
  /** A workflow, not one of its versions; the same holds for `instantMissionWorkflowId`. */
  defaultMissionWorkflowId: number | null;
  defaultOperationTypeId: number | null;
  defaultMaximumHeight: number | null;
  instantMissionWorkflowId: number | null;
  instantMissionWorkflowValid: boolean;
};

/** Values are shown with the unit's label and never converted. */
export type UnitsPreferences = {
  dateFormat: string;
  dateTimeFormat: string;
  timeFormat: string;
  heightUnit: 'METRE' | 'FEET';
  distanceUnit: 'METRE' | 'MILE' | 'NAUTICAL_MILE';
  speedUnit: 'KILOMETRES_PER_HOUR' | 'MILES_PER_HOUR' | 'KNOTS' | 'FEET_PER_SECOND' | 'METRES_PER_SECOND';
  temperatureUnit: 'CELSIUS' | 'FAHRENHEIT';
  weightUnit: 'GRAM' | 'POUND';
};

/** An organisation that the user belongs to. */
export type Organisation = {
  id: number;
  name: string;
  timeZone: string;
  personalOrganisation: boolean;
  owner: boolean;
  /** It has been set up for missions. */
  setup?: boolean;
  /** May contain names that this version of the app does not know, as may `permissions` and `roles`. */
  featureFlags: string[];
  permissions: string[];
  roles: string[];
  activeJurisdictions: { id: number; identifier: string; name: string }[];
  settings: OrganisationSettings;
  unitsPreferences: UnitsPreferences | null;
};

/** The id of the selected organisation; "INVALID" if the user has lost it. */
export type SelectedOrganisation = number | 'INVALID' | null;

export type Workgroup = {
  id: number;
  name: string;
  archived: boolean;
  personnelList: { id: number; firstName: string; lastName: string }[];
  rpaList: { id: number; nickname: string }[];
  workflowList: { id: number }[];
  defaultMissionWorkflow: {
    id: number;
    name: string;
    activeVersionId: number | null;
    creationTime: string;
    modificationTime: string;
    archived: boolean;
  } | null;
  defaultOperationType: {
    id: number;
    name: string;
    description: string | null;
    active: boolean;
    selectable: boolean;
    coreType: string | null;
  } | null;
  defaultMaximumHeight: number | null;
};

export type Project = { id: number; name: string; startDate: string | null; endDate: string | null };

export type ObjectiveType = { id: number; name: string };

export enum OrgDetailsStatus {
  NOT_STARTED = 'not_started',
  DISCONNECTED = 'disconnected',
  NETWORK_REFRESHING = 'network_refreshing',
  SYNCING = 'syncing',
  FAILED = 'failed',
  SYNCED = 'synced',
  LAST_SYNCED = 'last_synced',
  NOT_AVAILABLE = 'not_available',
}

/** A notice as stored for an organisation, with the acknowledgement that was made on this device. */
export type OrgNotice = Notice & { acknowledged?: boolean; acknowledgementTime?: string };

/** The data that planning needs besides the planning details. Lists that were never fetched are absent. */
export type OrgMissionPlanningDetails = {
  organisationId: number;
  organisationBatterySets: BatterySet[];
  status: OrgDetailsStatus;
  /** When the battery sets were last stored; absent while they never were. */
  lastDownloadTime?: string;
  notices: OrgNotice[];
  workgroups?: Workgroup[];
  projectList?: Project[];
  objectiveTypeList?: ObjectiveType[];
};

export type OrgDetailsState = { orgMissionPlanningDetailsList: OrgMissionPlanningDetails[] };

export const initialOrgDetailsState: OrgDetailsState = { orgMissionPlanningDetailsList: [] };

/** Why one organisation is synced on demand. */
export type OrgSyncReason = 'manual' | 'orgSwitch' | 'openMission' | 'launchInPlanning';

export type OrgSyncSkipReason = 'noOrganisation' | 'offline' | 'unknownOrganisation' | 'syncedRecently';

export type OrgRefreshOutcome = 'refreshed' | 'skipped' | 'leftToSweep' | 'loggedOut';
