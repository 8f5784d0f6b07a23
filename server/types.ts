import type { Geometry } from 'geojson';

/** UTC, ISO 8601. A time from the app is stored and returned as received. */
export type Time = string;
export type Ref = { id: number; name: string };
export type Person = { id: number; firstName: string; lastName: string };

// ---- missions

export type MissionStatus =
  | 'DRAFT'
  | 'READY_TO_FLY'
  | 'ACTIVATED'
  | 'PREPARED'
  | 'ON_SITE'
  | 'FLYING'
  | 'DONE_FLYING'
  | 'CANCELLED'
  | 'COMPLETED'
  | 'FINALISED'
  | 'DELETED';
export type MissionType = 'STANDARD' | 'RETROSPECTIVE' | 'OFFLINE' | 'INSTANT_MISSION' | 'ORVANE_BACKUP' | 'IMPORTED';
export type MissionOutcome = 'COMPLETED' | 'PARTIALLY_COMPLETED' | 'INCOMPLETE';
export type TimeOfDay = 'DAY' | 'NIGHT' | 'DAY_NIGHT';
export type LineOfSight = 'VLOS' | 'EVLOS' | 'BVLOS';
export type CoreRole = 'PILOT' | 'PILOT_IN_COMMAND' | null;

export type Mission = {
  id: number;
  uuid: string;
  name: string | null;
  status: MissionStatus;
  type: MissionType;
  originalMissionType: MissionType | null;
  originalMissionId: number | null;
  outcome: MissionOutcome | null;
  organisationId: number;
  organisationName: string;
  /** An app that knows only lower levels shows the mission as unsupported. */
  featureLevel: number;
  modelVersion: 2;
  isDummy: boolean;
  creationTime: Time;
  /** The devices decide by it which copy of a mission is newer. */
  modificationTime: Time;
  readyTime: Time | null;
  actualStartTime: Time | null;
  actualEndTime: Time | null;
  missionDate: Time;
  /** Seconds. */
  missionEstimatedTime: number;
  timeZone: string;
  timeOfDay: TimeOfDay | null;
  visualLineOfSight: LineOfSight | null;
  maximumHeight: number | null;
  missionObjective: string | null;
  crewNotes: string | null;
  emergencyContacts: string | null;
  radioFrequencies: string | null;
  missionType: Ref | null;
  missionObjectiveType: Ref | null;
  project: Ref | null;
  workgroupId: number | null;
  missionContacts: unknown[];
  missionRadioFrequencies: unknown[];
  aerodromesOfInterest: unknown[];
  missionWorkflowVersionId: number | null;
  missionWorkflowVersion: WorkflowVersion | null;
  /** The app shows a draft that has any as locked. */
  additionalAuthorities: Authority[];
  missionCrewDetails: CrewMember[];
  craftIds: number[];
  craftNicknames: string[];
  crafts: Craft[];
  equipment: Equipment[];
  rpaTypes: { [rpaTypeId: string]: RpaType };
  rpaTypeMaintenance: { [rpaTypeId: string]: RpaTypeMaintenance };
  locationId: number | null;
  location: MissionLocation;
  sorties: ServerSortie[];
  approvals: Approval[];
  latestApproval: Approval | null;
  devices: DeviceEntry[];
  serviceabilitySignoffs: ServiceabilitySignoff[];
  unlistedPersonnel: UnlistedPerson[];
  unlistedRpas: UnlistedThing[];
  unlistedBatterySets: UnlistedThing[];
  unlistedEquipment: UnlistedEquipment[];
  discussions: Message[];
  notams: Notam[];
  missionNoticeList: MissionNotice[];
  noticeAcknowledgementList: NoticeAcknowledgement[];
  airspaceAuthorisationList: AirspaceAuthorisation[];
  attachments: Attachment[];
  flightAttachments: { [flightId: string]: Attachment[] };
  maintenanceLogs: MaintenanceLog[];
  availableActions: { canEdit: boolean; canDelete: boolean; canCancel: boolean; canComplete: boolean };
};

export type CrewMember = { role: MissionRole; person: Person };
export type MissionRole = { id: number; name: string; coreRole: CoreRole };
export type MissionLocation = {
  id: number;
  name: string | null;
  organisationId: number;
  type: 'MISSION';
  derivedFromId: number | null;
  timeZone: string;
  creationTime: Time;
  modificationTime: Time;
  features: LocationFeature[];
  airspaceJurisdiction: AirspaceJurisdiction | null;
};
export type Serviceability = 'SERVICEABLE' | 'UNSERVICEABLE';
export type ServiceabilitySignoff = {
  maintenanceLogId: number | null;
  rpaId: number | null;
  unlistedRpaId: string | null;
  serviceability: Serviceability | null;
  signoffTime: Time;
};
/** Entries that the crew wrote down on the device; their ids are made there. */
export type UnlistedPerson = { id: string; firstName: string; lastName: string };
export type UnlistedThing = { id: string; name: string };
export type UnlistedEquipment = UnlistedThing & { category: string | null };
export type MissionNotice = {
  notice: Notice;
  status: 'APPLICABLE' | 'INFORMATIONAL' | 'NOT_RELEVANT' | 'BLOCK';
  acknowledgementList: { personId: number; acknowledgementTime: Time }[];
};
export type NoticeAcknowledgement = {
  noticeId: number;
  personId: number;
  acknowledged: true;
  acknowledgementTime: Time;
};
export type DeviceEntry = {
  deviceIdentifier: string;
  deviceName: string;
  role: 'PRIMARY_MISSION_DEVICE';
  startTime: Time;
  endTime: Time | null;
};
export type Message = { missionId: number; body: string; issuedAt: Time; updatedAt: Time; sender: Person };

export type ApprovalStatus =
  | 'DRAFT'
  | 'PENDING'
  | 'BEING_REVIEWED'
  | 'APPROVED'
  | 'ACCEPTED'
  | 'REJECTED'
  | 'REVISION_REQUIRED'
  | 'REVOKED'
  | 'CANCELLED';
export type Approval = {
  id: number;
  authorityId: number;
  authorityWorkflowVersionId: number;
  status: ApprovalStatus;
  conditions: string[];
  /** Feet. */
  maximumHeight: number | null;
  messageFromApprover: string | null;
  requestedBy: Person | null;
  approvedBy: Person | null;
  acceptedBy: Person | null;
  requestTime: Time | null;
  resolutionTime: Time | null;
  acceptTime: Time | null;
};

export type SortieStatus = 'NOT_STARTED' | 'STARTED' | 'COMPLETED' | 'ABORTED';
/** A flight as the app sends it. */
export type Sortie = {
  id?: number | null;
  unsavedId?: string | null;
  number: number;
  status: SortieStatus;
  craftId: number | null;
  pilotId: number | null;
  batterySetId: number | null;
  equipmentIds: number[];
  unlistedPilotId?: string | null;
  unlistedRpaId?: string | null;
  unlistedBatterySetId?: string | null;
  unlistedEquipmentIds?: string[] | null;
  startTime?: Time | null;
  endTime?: Time | null;
  duration?: number | null;
  manualDuration?: number | null;
  manualStartTime?: Time | null;
  durationSource?: 'TIMER' | 'MANUAL' | 'LOGS' | null;
  notes?: string | null;
  policyId?: unknown;
  interruptions?: unknown;
  flightIssueStatus?: 'NO_ISSUES' | 'INTERRUPTIONS' | 'INCIDENTS_OR_ACCIDENTS' | null;
  formResponses?: { [step: string]: WireResponse[] } | null;
  dirty?: boolean;
  modificationTime?: Time | null;
  metaData?: { deviceIdentifier: string; deviceLogType: 'ORVANE' | 'RPA'; sortieUserTimePlaces: TimePlace[] }[] | null;
};
export type TimePlace = {
  time: Time;
  latitude: number;
  longitude: number;
  /** The altitude and both accuracies are in metres. */
  altitude: number;
  accuracy: number;
  altitudeAccuracy: number;
  heading: number;
  speed: number;
};
export type ServerSortie = Omit<
  Sortie,
  | 'unlistedPilotId'
  | 'unlistedRpaId'
  | 'unlistedBatterySetId'
  | 'unlistedEquipmentIds'
  | 'dirty'
  | 'formResponses'
  | 'id'
> & {
  id: number;
  unsavedId: string | null;
  modificationTime: Time;
  formResponses: FormResponses;
  unlistedPilot: UnlistedPerson | null;
  unlistedRpa: UnlistedThing | null;
  unlistedBatterySet: UnlistedThing | null;
  unlistedEquipment: UnlistedEquipment[];
};

// ---- resources

export type ResourceStatus = 'SERVICEABLE' | 'UNSERVICEABLE' | 'UNDER_MAINTENANCE' | 'RETIRED' | 'DISPOSED' | 'DELETED';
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
  propulsionSystem: 'ELECTRIC' | 'FUEL' | 'OTHER';
  compatibleBatteryTypeIdList: number[];
};
export type Equipment = {
  id: number;
  name: string;
  status: ResourceStatus;
  isDummy: boolean;
  equipmentType: {
    equipmentCategory: 'PAYLOAD' | 'CONTROLLER' | 'CONTROL_ACCESSORIES' | 'MONITOR' | 'BASE_STATION' | 'OTHER';
  };
};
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
export type RpaTypeMaintenance = {
  taskTypes: { id: number; name: string; icon: string; iconFamily: string; enabled: boolean }[];
  schematic: {
    attachments: { id: number; contentType: 'image/svg+xml' | 'image/png' }[];
    components: RpaComponent[];
  };
};
export type RpaComponent = {
  id: number;
  designation: string;
  resourceSchematicId: number;
  attachmentId: number;
  componentType: { name: string; icon: string; iconFamily: 'FONT_AWESOME'; resourceCategory: 'CRAFT' };
};
export type MaintenanceTask = {
  notes: string;
  taskType: Ref | null;
  component: { id: number; designation: string; componentType: { name: string } };
};
export type MaintenanceLog = {
  id: number;
  resourceCategory: 'CRAFT';
  resourceId: number;
  safeToUse: boolean;
  requestTime: Time;
  activities: { tasks: MaintenanceTask[] }[];
};
export type Attachment = {
  id: number;
  attachmentVersionId: number;
  name: string;
  description: string | null;
  purpose: string | null;
  contentType: string;
  requirementId: number | null;
  uploadTime: Time;
};

// ---- organisation and planning

export type Organisation = {
  id: number;
  name: string;
  timeZone: string;
  personalOrganisation: boolean;
  owner: boolean;
  setup: boolean;
  featureFlags: string[];
  permissions: string[];
  roles: string[];
  activeJurisdictions: { id: number; identifier: string; name: string }[];
  settings: {
    /** The id of a workflow, not of one of its versions. */
    defaultMissionWorkflowId: number | null;
    defaultOperationTypeId: number | null;
    defaultMaximumHeight: number | null;
    instantMissionWorkflowId: number | null;
    instantMissionWorkflowValid: boolean;
  };
  unitsPreferences: UnitsPreferences | null;
};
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
export type Ruleset = { id: number; identifier: string; name: string; abbreviation: string };
export type Authority = {
  id: number;
  identifier: string;
  startDate: Time;
  expiryDate: Time | null;
  requiresApproval: boolean;
  organisation: Ref;
  authorityType: null | {
    name: string;
    abbreviation: string;
    isPrimary: boolean;
    hasIdentifier: boolean;
    identifierLabel: string;
    hasExpiry: boolean;
    jurisdiction: {
      id: number;
      identifier: string;
      name: string;
      boundary: Geometry;
      airspaceCheckSupport: AirspaceCheckSupport;
    };
    ruleset: Ruleset;
  };
};
export type WorkflowVersion = {
  /** The id of the version, not of the workflow. */
  id: number;
  workflowId: number;
  workflowName: string;
  expired: boolean;
  workgroupIdList?: number[];
  delegatedAuthorityId?: number;
  additionalAuthorityIds?: number[];
  delegatedAuthority: Authority | null;
  additionalAuthorities: Authority[];
};
export type Personnel = Person & {
  roles: string[];
  hasLicence: boolean;
  canManage: boolean;
  active: boolean;
  owner: boolean;
  availableActions: object;
};
export type PlanningDetails = {
  organisationId: number;
  hasMissionWorkflows: boolean;
  aircrafts: Craft[];
  rpaTypeList: RpaType[];
  missionTypes: Ref[];
  missionWorkflows: WorkflowVersion[];
  equipmentList: Equipment[];
  missionRoles: MissionRole[];
  personnel: Personnel[];
};
export type LocationFeature = { name: string; type: string; geometry: Geometry; properties?: object | null };
export type SavedLocation = { id: number; name: string; derivedFromId: number | null; features: LocationFeature[] };

// ---- documentation

export type Step =
  'pre-submit' | 'pre-departure' | 'pre-mission' | 'pre-flight' | 'flying' | 'post-flight' | 'post-mission';
export type RequiringEntity = { requiringEntityType: string; requiringEntityId: number };
export type FormRequirement = RequiringEntity & { required: boolean; prefill: boolean; entity: Form };
export type AttachmentRequirement = RequiringEntity & {
  entity: { id: number; name: string; instructions: string; minimumInstances: number };
};
export type StepDocumentation = { forms: FormRequirement[]; attachments: AttachmentRequirement[] };
/** The documentation of each step. A step that needs none is missing. */
export type Steps = { [step in Step]?: StepDocumentation };
export type Form = { formId: number; formVersionId: number; formName: string; sections: FormSection[] };
export type FormSection = {
  id: number;
  name: string;
  description: string;
  repeatingGroup: boolean;
  controls: Control[];
};
export type Control = {
  /** Unique in the form. */
  id: number;
  label: string;
  description: string;
  required: boolean;
  prefill?: string[];
  type:
    | 'text'
    | 'textarea'
    | 'number'
    | 'range'
    | 'single-select'
    | 'boolean'
    | 'checkbox'
    | 'calculated'
    | 'warning'
    | 'info'
    | 'warning-with-acknowledgement'
    | 'image';
  config?: { min?: number; max?: number; operator?: 'sum' };
  options?: { value: string; name: string }[];
  inputControlIds?: number[];
  displayCondition?: {
    subjectControlId: number;
    comparator: 'EQUAL' | 'NOT_EQUAL' | 'GT' | 'GTE' | 'LT' | 'LTE' | 'BETWEEN' | 'NOT_BETWEEN';
    values: string[];
  };
};
export type WireResponse = RequiringEntity & {
  formVersionId: number;
  relatedEntityId: number | null;
  relatedEntityType: 'Craft' | null;
  completed: boolean;
  values: { [controlId: string]: string[] };
  formId: number;
  localId: string;
  sections: unknown[];
  needsSync: boolean;
};
export type ServerResponse = Omit<WireResponse, 'localId' | 'needsSync'> & { submittedTime: Time | null };
export type FormResponses = { [step: string]: ServerResponse[] };
export type MissionDocumentation = {
  missionId: number;
  missionRequiringEntities: NamedRequiringEntity[];
  missionRequiredDocumentation: Steps;
  missionApprovalRequiredDocumentation: { [approvalId: string]: Steps };
  /** Key "0" = any type without its own key. */
  rpaModelRequiredDocumentation: { [rpaTypeId: string]: Steps };
  missionDocumentation: { formResponses: FormResponses };
};
export type NamedRequiringEntity = {
  requiringEntityType: 'Mission' | 'AuthorityWorkflowVersion';
  requiringEntityId: number;
  name: string;
};
export type WorkflowDocumentation = {
  workflowId: number;
  workflowVersionId: number;
  missionRequiringEntities: NamedRequiringEntity[];
  missionRequiredDocumentation: Steps;
  rpaTypeWorkflowVersionIds: { [rpaTypeId: string]: number };
  rpaTypeWorkflowVersionMap: { [versionId: string]: Steps };
  additionalAuthorityWorkflowVersionIds: number[];
  rpaModelRequiredDocumentation: { [rpaTypeId: string]: Steps };
};

// ---- notices, NOTAMs

export type Limit = { height: number; units: string; datum: string };
/** `url` is a path on this server. */
export type Sprite = { id: string; url: string };
export type NoticeAttachment = Attachment & {
  version: number;
  originalFileName: string;
  changes: string;
  requiresAcknowledgement: boolean;
};
export type Notice = {
  id: number;
  subject: string;
  description: string;
  startTime: Time;
  endTime: Time | null;
  requiresAcknowledgement: boolean;
  audience: 'GENERAL' | 'FLIGHT_OPERATIONS';
  pointOfContact: string;
  pointOfContactPhoneNumber: string;
  location: LocationFeature[] | null;
  importance: 'LOW' | 'MEDIUM' | 'HIGH';
  status: 'NEW' | 'PENDING' | 'ACTIVE' | 'CANCELLED';
  operatingRequirement: 'NONE' | 'ACKNOWLEDGE' | 'BLOCK' | 'AUTOMATIC';
  attachmentList: NoticeAttachment[];
  linkList: { id: number; title: string; url: string }[];
  upperLimit: Limit | null;
  lowerLimit: Limit | null;
  noticeType: {
    id: number;
    name: string;
    archived: boolean;
    description: string;
    icon: string;
    iconFamily: string;
    colour: string;
  };
  currentUserAcknowledgementTime: Time | null;
  displayLocation: null | {
    type: string;
    spriteList: Sprite[];
    featureCollection: {
      type: 'FeatureCollection';
      /** Properties and geometry as records or as their JSON text. */
      features: { type: 'Feature'; properties: object | string; geometry: Geometry | string }[];
    };
  };
};
export type Notam = {
  id: string;
  location: string;
  fir: string;
  entity?: string;
  completeMessage: string;
  position: { type: 'Point'; coordinates: number[] };
};

// ---- airspace

export type AirspaceCheckSupport = 'NONE' | 'AUTHORISATION_CHECK' | 'AIRSPACE_CHECK';
export type AuthorisationType = 'AUS_CASA_AUTHORISATION' | 'AUS_ASA_FIMS' | 'NZL_AIRSHARE' | 'USA_LAANC';
export type AirspaceJurisdiction = {
  id: number;
  identifier: string;
  name: string;
  boundary: Geometry;
  hasAirspaceChecker: boolean;
  airspaceCheckerUrl: string | null;
  rulesetList: Ruleset[];
  airspaceCheckSupport: AirspaceCheckSupport;
  authorisationSettingsList: {
    type: AuthorisationType;
    mobileAuthorisationUiMode: 'NONE' | 'EMBEDDED' | 'EXTERNAL';
    mobileAuthorisationUiUrl: string;
  }[];
};
export type CheckCommand = {
  startTime: Time;
  endTime: Time;
  location: Geometry;
  /** Feet. */
  maximumHeight: number;
  jurisdiction?: string;
  ruleset?: string;
  rpaList: object[];
  nearestFeatureSearch: boolean;
  nearestFeatureSearchRadiusMeters: number;
};
export type FlightStatus = 'CAN_FLY' | 'CAN_FLY_CONDITIONS' | 'CANNOT_FLY' | 'NA' | 'NOT_RUN';
export type RuleOutcome = {
  code: string;
  outcome: 'BLOCK' | 'AUTHORISATION_REQUIRED' | 'ADVISE' | 'PASS' | 'NA' | 'NONE';
  message: string;
  intersectingGeometry: Geometry | null;
  reason?: {
    type: 'DAYTIME' | 'ELECTRICITY_LINE' | 'AERODROME' | 'ADVISORY';
    identifier: string;
    subClass: string;
    name: string;
    message: string;
    state: 'ACTIVATED' | 'DEACTIVATED';
  }[];
};
export type RuleMessage = {
  name: string;
  blockMessage: string;
  adviseMessage: string;
  passMessage: string;
  blockOutcome: string;
  adviseOutcome: string;
  passOutcome: string;
  aerowyndDescription: string;
  regulatorDescription: string;
};
export type Aerodrome = {
  code: string;
  name: string;
  operator: string;
  contacts: { type: string; contact: string }[];
  frequencies: { abbreviation: string; frequency: string }[];
};
export type CheckResult = {
  flightStatus: FlightStatus;
  ruleOutcomes: RuleOutcome[];
  ruleMessages: { [code: string]: RuleMessage };
  aerodromes: { [identifier: string]: Aerodrome };
  /** Texts with at most one link each. */
  announcementList: string[];
  timeZone: string;
  jurisdiction: string;
  ruleset: string;
  sunsetAndRise: {
    sunrise: Time;
    sunset: Time;
    civilTwilightStart: Time;
    civilTwilightEnd: Time;
    results: { civil_twilight_begin: Time; civil_twilight_end: Time };
  };
  automatedAuthorisationAvailable: boolean;
  availableAutomatedAuthorisationList: AuthorisationType[];
  airspaceDatasetList: { identifier: string; version: string }[];
  automatedAuthorisationLayerGroups: { [group: string]: string[] };
};
export type AuthorisationValidity = 'NONE' | 'INVALID' | 'PENDING' | 'VALID' | 'TERMINATED';
export type AirspaceAuthorisation = {
  id: number;
  status: 'PENDING' | 'APPROVED' | 'REJECTED' | 'CANCELLED' | 'COMPLETED' | 'PROVISIONAL' | 'DECLARED';
  validity: AuthorisationValidity;
  authorisationType: AuthorisationType;
  updateTime: Time;
  startTime: Time;
  endTime: Time;
  maximumHeight: number;
  conditionList: string[];
  activeGridCellList?: { cellId: string; ceiling: { value: number } }[];
  messageList?: { from: string; updateTime: Time; message: string }[];
  operatingArea: Geometry;
  operatorsCertificate: { identifier: string; authorityType: { abbreviation: string; identifierLabel: string } };
  rpic: { firstName: string; lastName: string };
};

// ---- map style

export type StyleLayer = {
  id: string;
  name: string;
  type: 'fill' | 'line' | 'symbol' | 'circle';
  source: string;
  'source-layer'?: string;
  filter?: unknown[];
  minzoom?: number;
  maxzoom?: number;
  paint?: object;
  layout?: object;
  metadata?: { 'aerowynd:default'?: boolean; 'aerowynd:template'?: string };
};
export type MapStyle = {
  jurisdictions: { id: number; boundary: Geometry }[];
  spriteList: Sprite[];
  dataLayers: {
    name: string;
    airspaceJurisdictionIds: number[];
    selected?: boolean;
    sources: {
      id: string;
      type: 'vector' | 'geojson';
      url?: string;
      tiles?: string[];
      minzoom?: number;
      maxzoom?: number;
      maxZoomLevel?: number;
    }[];
    layers: {
      groups: { name: string; identifier: string; default?: boolean; layers: StyleLayer[] }[];
      ungrouped: StyleLayer[];
    };
  }[];
};

// ---- user

export type CurrentUser = Person & {
  email: string;
  phoneNumber: string | null;
  personalOrganisationId: number;
  defaultOrganisationId: number;
  activeJurisdictions: UserJurisdiction[];
};
export type UserJurisdiction = Ref & {
  enabled: boolean;
  identifier: string;
  ansp: Ref;
  caa: Ref;
  atsb: Ref;
  usersIdentifier: null | (Ref & { identifier: string; startDate: Time; expiryDate: Time; status: string });
  notamAccess: { available: boolean; integration: string | null; credentialsConfigured: boolean };
};
export type UserAuthority = Ref & {
  isPrimary: boolean;
  authorities: {
    id: number;
    identifier: string;
    startDate: Time | null;
    expiryDate: Time | null;
    attachments: Attachment[];
  }[];
};
export type UserNotification = {
  id: number;
  subject: string;
  action: string;
  /** Such as "missions/1001". */
  reference: string;
  timestamp: Time;
  read: boolean;
};
export type Release = {
  version: string;
  flavour: string;
  minimumSdk: number | null;
  /** Markdown. */
  changes: string;
  download: string;
};
export type HelpText = { screen: string; helpTitle: string; helpText: string };
export type RegisterStatus =
  'PENDING' | 'ACTIVE' | 'SUSPENDED' | 'EXPIRED' | 'NOT_ON_REGISTER' | 'NOT_AVAILABLE' | 'REGISTER_DISABLED';
export type Enforcement = 'PASS' | 'ADVISE' | 'BLOCK';
export type RegisterEntry = { registerStatus: RegisterStatus; enforcementOutcome: Enforcement };
