import type { AirspaceJurisdiction } from '@/features/airspace/types';
import type { AirspaceAuthorisation } from '@/features/airspaceAuthorisation/types';
import type { Attachment } from '@/features/attachments/types';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { InstantMissionResult, InstantMissionStep } from '@/features/instantMission/types';
import type {
  MaintenanceLog,
  RpaTypeMaintenance,
  ServerSignoff,
  ServiceabilitySignoff,
} from '@/features/maintenance/types';
import type { LocationFeature } from '@/features/map/types';
import { DisplayState, type MissionStep, type WorkflowStep } from '@/features/missionWorkflow/types';
import type { MissionNotam } from '@/features/notams/types';
import type { MissionNotice, NoticeAcknowledgement } from '@/features/notices/types';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';
import type { Organisation, SelectedOrganisation } from '@/features/organisations/types';
import type {
  ApprovalStatus,
  Authority,
  BatterySet,
  Craft,
  Equipment,
  LocationType,
  MissionRole,
  MissionWorkflow,
  NewMissionDetails,
  NewMissionLocation,
  Person,
  PlanField,
  RpaType,
} from '@/features/planMission/types';
import type {
  DeviceLogType,
  DurationSource,
  FlightIssueStatus,
  Interruptions,
  SortieStatus,
  UnlistedBatterySet,
  UnlistedEquipment,
  UnlistedPilot,
  UnlistedRpa,
} from '@/features/sortie/types';

/** The server's id, or the local unsaved id of a mission that exists on the device only. */
export type MissionId = number | string;

export enum MissionStatus {
  DRAFT = 'DRAFT',
  READY_TO_FLY = 'READY_TO_FLY',
  ACTIVATED = 'ACTIVATED',
  PREPARED = 'PREPARED',
  ON_SITE = 'ON_SITE',
  FLYING = 'FLYING',
  DONE_FLYING = 'DONE_FLYING',
  CANCELLED = 'CANCELLED',
  COMPLETED = 'COMPLETED',
  DELETED = 'DELETED',
  FINALISED = 'FINALISED',
  /** On the device only: an instant mission that has ended and is not synced yet. */
  AWAITING_SYNC = 'AWAITING_SYNC',
}

export enum MissionType {
  STANDARD = 'STANDARD',
  RETROSPECTIVE = 'RETROSPECTIVE',
  OFFLINE = 'OFFLINE',
  INSTANT_MISSION = 'INSTANT_MISSION',
  /** Created on the server from a backed-up local copy. */
  ORVANE_BACKUP = 'ORVANE_BACKUP',
  IMPORTED = 'IMPORTED',
}

export enum MissionOutcome {
  COMPLETED = 'COMPLETED',
  PARTIALLY_COMPLETED = 'PARTIALLY_COMPLETED',
  INCOMPLETE = 'INCOMPLETE',
}

export enum TimeOfDay {
  DAY = 'DAY',
  NIGHT = 'NIGHT',
  DAY_NIGHT = 'DAY_NIGHT',
}

export enum VisualLineOfSight {
  VLOS = 'VLOS',
  EVLOS = 'EVLOS',
  BVLOS = 'BVLOS',
}

/** How the server's primary device compares with this device's own claim. */
export enum CalibratedMissionPrimaryDevice {
  CONTINUE_REMOTE = 0,
  CONTINUE_LOCAL_NULL = 1,
  CONTINUE_LOCAL_SYNCED = 2,
  TAKE_OVER_MANUALLY = 3,
  REGISTER_AUTOMATICALLY = 4,
}

export enum MissionMessageType {
  UPLOADING = 'uploading',
  REQUIRES_UPLOADING = 'requires_uploading',
  UPLOADED = 'uploaded',
}

export enum DeviceRole {
  NONE = 'NONE',
  PRIMARY_MISSION_DEVICE = 'PRIMARY_MISSION_DEVICE',
}

// ---- parts that the server's record and the working copy share

export type DeviceEntry = {
  deviceIdentifier: string;
  deviceName: string;
  role: string;
  startTime: string;
  /** Null while the device holds the role. */
  endTime: string | null;
};

/** This device's claim to be the mission's primary device. "REQUIRE_UPDATE": the server does not know it yet. */
export type LocalPrimaryDeviceInfo = DeviceEntry & { status: 'SYNCED' | 'REQUIRE_UPDATE' };

export type MissionDiscussion = {
  missionId: MissionId;
  body: string;
  issuedAt: string;
  sender: Person;
  /** On messages written on this device until the server has answered. */
  status?: MissionMessageType;
  /** On the server's messages. */
  updatedAt?: string;
};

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
  requestTime: string | null;
  resolutionTime: string | null;
  acceptTime: string | null;
};

/**
 * A notice acknowledged for a mission. The server's entries lack what only the device needs, and an entry without a
 * `noticeId` has it in `id`.
 */
export type MissionNoticeAcknowledgement = Partial<NoticeAcknowledgement> & { id?: number };

// ---- flights

/** One position of the device during a flight: metres, metres a second, degrees. */
export type SortieUserTimePlace = {
  accuracy: number | null;
  altitude: number | null;
  altitudeAccuracy: number | null;
  heading: number | null;
  latitude: number;
  longitude: number;
  speed: number | null;
  time: string;
};

export type SortieMetaData = {
  deviceIdentifier: string;
  deviceLogType: DeviceLogType;
  /** Oldest first. */
  sortieUserTimePlaces: SortieUserTimePlace[];
};

/** One flight of a mission. */
export type Sortie = {
  /** Once the server holds the flight. */
  id?: number | null;
  /** Of a flight made on the device. It stays beside `id`: photos and logs know their flight by it. */
  unsavedId?: string;
  /** From 1. */
  number: number;
  status: SortieStatus;
  craftId: number | null;
  pilotId: number | null;
  /** 0 stands for "Reconcile later". */
  batterySetId: number | null;
  equipmentIds: number[];
  unlistedPilotId?: string | null;
  unlistedRpaId?: string | null;
  unlistedBatterySetId?: string | null;
  unlistedEquipmentIds: string[];
  formResponses: FormResponsesByStep;
  /** Holds changes that the server has not accepted. */
  dirty: boolean;
  /** Which fields these are. Without a list, a `dirty` flight is the crew's as a whole. Never sent. */
  editedFields?: (keyof Sortie)[];
  /** What an edit of `notes` has replaced here: first the server's last text, then the crew's earlier ones. Never sent. */
  seenNotes?: string[];
  /** Flown with this device, or added to the records on it: whether the server has accepted that. Never sent. */
  takeOff?: 'unsent' | 'sent';
  /** What its files know it by, until they have followed it to its new ids. Never sent. */
  movedFrom?: Pick<Sortie, 'id' | 'unsavedId'>;
  metaData?: SortieMetaData[];
  startTime?: string | null;
  endTime?: string | null;
  /** Seconds, as is `manualDuration`. */
  duration?: number | null;
  manualDuration?: number | null;
  manualStartTime?: string | null;
  durationSource?: DurationSource | null;
  notes?: string | null;
  flightIssueStatus?: FlightIssueStatus | null;
  interruptions?: Interruptions[] | null;
  policyId?: number | string | null;
  modificationTime?: string;
};

/** The server gives the unlisted entries as whole records and knows nothing of the device's marks. */
export type ServerSortie = Omit<
  Sortie,
  | 'id'
  | 'unsavedId'
  | 'dirty'
  | 'editedFields'
  | 'seenNotes'
  | 'takeOff'
  | 'movedFrom'
  | 'formResponses'
  | 'equipmentIds'
  | 'unlistedPilotId'
  | 'unlistedRpaId'
  | 'unlistedBatterySetId'
  | 'unlistedEquipmentIds'
> & {
  id: number;
  unsavedId?: string | null;
  modificationTime: string;
  formResponses?: FormResponsesByStep;
  equipmentIds?: number[];
  unlistedPilot?: UnlistedPilot | null;
  unlistedRpa?: UnlistedRpa | null;
  unlistedBatterySet?: UnlistedBatterySet | null;
  unlistedEquipment?: UnlistedEquipment[];
};

// ---- the server's record

/** Person and role are empty records where a mission planned offline names one that the device does not know. */
export type MissionCrewDetails = { role: Partial<MissionRole>; person: Partial<Person> };

export type MissionLocation = {
  id: number;
  name: string | null;
  organisationId: number | null;
  type: LocationType;
  features: LocationFeature[];
  creationTime: string;
  modificationTime?: string;
  derivedFromId?: number | null;
  timeZone?: string;
  airspaceJurisdiction?: AirspaceJurisdiction | null;
  availableActions?: { canEdit: boolean; canDelete: boolean };
};

export type MissionAvailableActions = {
  canEdit: boolean;
  canDelete: boolean;
  canCancel: boolean;
  canComplete: boolean;
};

type NamedRecord = { id: number; name: string };

/**
 * A mission as the server sends it. The mission list also holds missions planned offline in this form, under their
 * unsaved id; they lack what is optional here.
 */
export type DisplayableMission = {
  id: MissionId;
  unsavedMissionId?: string | null;
  uuid?: string;
  name: string | null;
  status: MissionStatus;
  type?: MissionType;
  originalMissionType?: MissionType | null;
  originalMissionId?: number | null;
  outcome?: MissionOutcome | null;
  organisationId?: number | null;
  organisationName?: string;
  /** Above the level that the app supports the mission is shown and not opened. */
  featureLevel: number;
  modelVersion: number;
  isDummy: boolean;
  creationTime?: string;
  /** Decides merges, compared as an instant. */
  modificationTime?: string;
  checksumModificationTime?: string | null;
  readyTime?: string | null;
  actualStartTime?: string | null;
  actualEndTime?: string | null;
  missionDate?: string;
  /** Seconds. */
  missionEstimatedTime?: number;
  timeZone?: string;
  timeOfDay?: TimeOfDay | null;
  visualLineOfSight?: VisualLineOfSight | null;
  maximumHeight?: number | null;
  missionObjective?: string | null;
  crewNotes?: string | null;
  emergencyContacts?: string | null;
  radioFrequencies?: string | null;
  missionType?: NamedRecord | null;
  missionObjectiveType?: NamedRecord | null;
  project?: NamedRecord | null;
  workgroupId?: number | null;
  missionContacts: unknown[];
  missionRadioFrequencies: unknown[];
  aerodromesOfInterest: unknown[];
  missionWorkflowVersionId?: number | null;
  missionWorkflowVersion?: MissionWorkflow | null;
  /** A draft that has any cannot be edited in the app. */
  additionalAuthorities: Authority[];
  missionCrewDetails: MissionCrewDetails[];
  craftIds: number[];
  craftNicknames: string[];
  crafts: Craft[];
  equipment: Equipment[];
  rpaTypes?: { [rpaTypeId: string]: RpaType };
  rpaTypeMaintenance?: { [rpaTypeId: string]: RpaTypeMaintenance };
  locationId?: number | null;
  locationName?: string | null;
  location?: MissionLocation | null;
  sorties: ServerSortie[];
  approvals: Approval[];
  latestApproval?: Approval | null;
  devices?: DeviceEntry[];
  serviceabilitySignoffs: ServerSignoff[];
  unlistedPersonnel?: UnlistedPilot[];
  unlistedRpas?: UnlistedRpa[];
  unlistedBatterySets?: UnlistedBatterySet[];
  unlistedEquipment?: UnlistedEquipment[];
  discussions?: MissionDiscussion[];
  notams?: MissionNotam[];
  missionNoticeList?: MissionNotice[];
  noticeAcknowledgementList?: MissionNoticeAcknowledgement[];
  airspaceAuthorisationList?: AirspaceAuthorisation[];
  attachments: Attachment[];
  flightAttachments: { [sortieId: string]: Attachment[] };
  maintenanceLogs?: MaintenanceLog[];
  availableActions?: MissionAvailableActions | null;
  /** Sent by some endpoints and removed before a record is stored. */
  documentation?: unknown;
  requiredDocumentation?: unknown;
};

// ---- the device's working copy

/** An approval whose conditions the crew has to accept. */
export type ApprovalCondition = {
  id: number;
  approvalConditionsAccepted: boolean;
  isApprovalConditionsViewOnly: boolean;
  acceptApproval: { acceptTime?: string | null; missionApprovalId: number };
};

export type AirspaceAuthorisationApproval = {
  airspaceAuthorisationAccepted?: boolean;
  acceptAirspaceAuthorisation?: { acceptTime: string; airspaceAuthorisationId: number; missionId: MissionId };
  isApprovalViewOnly?: boolean;
};

export type MissionSyncStatus = 'idle' | 'syncing' | 'failed';

/** The device's working copy of a mission. */
export type MissionResult = {
  id: MissionId;
  /** Kept after the server has given the mission an id. */
  unsavedMissionId?: string | null;
  status: MissionStatus;
  outcome?: MissionOutcome | null;
  /** By number. */
  sorties: Sortie[];
  /** Flights removed on the device that the server may still list. */
  skippedSorties?: { id?: number | null; unsavedId?: string }[];
  /** Another device flew on after the end that was given here, which does not count. The crew has not been told yet. */
  isFlownOn?: boolean;
  formResponses: FormResponsesByStep;
  /** The step of the answers stored last. */
  currentStep?: WorkflowStep;
  missionStep?: MissionStep;
  /** The crew has begun to fill the forms of a landed flight here, and has not gone on from them yet. */
  isReportBegun?: boolean;
  /** The RPA, listed or not, with which a flight's set-up was last confirmed: the checks that followed are its own. */
  confirmedRpa?: number | string | null;
  /** A post runs. */
  syncing: boolean;
  /** Holds changes that the server has not accepted. */
  dirty: boolean;
  syncStatus?: MissionSyncStatus;
  syncError?: string;
  syncFailedAt?: string;
  /** Failed syncs in a row. */
  syncRetryCount?: number;
  localPrimaryDeviceInfo?: LocalPrimaryDeviceInfo | null;
  approvalConditions?: ApprovalCondition[];
  airspaceAuthorisationApproval?: AirspaceAuthorisationApproval;
  unlistedPersonnel?: UnlistedPilot[];
  unlistedRpas?: UnlistedRpa[];
  unlistedBatterySets?: UnlistedBatterySet[];
  unlistedEquipment?: UnlistedEquipment[];
  serviceabilitySignoff?: ServiceabilitySignoff[];
  approvals?: Approval[];
  latestApproval?: Approval | null;
  discussions?: MissionDiscussion[];
  missionWorkflowVersion?: MissionWorkflow | null;
  draftDetails?: NewMissionDetails;
  draftLocation?: NewMissionLocation;
  /**
   * The fields of this plan that are still to be sent. An empty list says that only the start of the draft is, an absent one that
   * nothing is. A draft that the server does not know has no list, and is sent whole.
   */
  editedFields?: PlanField[];
  /** The draft lies before its approvers without the edits that are held here: these wait until the user saves them. */
  submittedElsewhere?: 'untold' | 'told';
  /** What this device has asked the server to do with the draft. The reply may be lost. */
  requestedEnd?: 'start' | 'removal';
  /** The draft with the crew's edits, as it was when others ended its planning: the user decides what becomes of it. */
  cutOffDraft?: MissionResult;
  noticeAcknowledgementList?: MissionNoticeAcknowledgement[];
  /** Of the server's copy last merged or uploaded. */
  modificationTime?: string;
  actualStartTime?: string | null;
  actualEndTime?: string | null;
  /**
   * An end that the server may hold without the work that still waits here. As long as it equals `actualEndTime`, that end does not
   * prove that this work has arrived.
   */
  knownEndTime?: string | null;
  /** The end of an instant mission by the duration that the crew has told here, until the server has accepted it. */
  correctedEnd?: string;
  /**
   * The crew has gone on with its instant mission after a completion that had failed. Whatever the server says of that: only its
   * next press ends the mission here.
   */
  isReopened?: boolean;
  /** The crew went back from post-flight to flying. */
  backToFly?: boolean;
  /** The server no longer accepts this copy: it is to be saved as a new mission. */
  forBackup?: boolean;
  forBackupMessage?: string;
  /** Server id that the copy had when it was marked for backup. */
  originalMissionId?: number;
  /** `modificationTime` of a server copy that gave no cause for the mark: a post was refused all the same. */
  refusedVersion?: string;
  knownPlan?: KnownPlan;
  /** Of a new backup, until the other slices have followed it and been written. */
  movingFrom?: { missionId: number; flights: { id: number; unsavedId: string }[] };
  jurisdiction?: string;
  ruleset?: string;
  offlineCandidateDetails?: OfflineMissionCandidate;
  /** The record as it was before the last step of an instant mission. */
  previousCopy?: MissionResult | null;
  // Of instant missions:
  step?: InstantMissionStep;
  nextStep?: InstantMissionStep;
  /** "" while flying has not finished. */
  flightEndTime?: string;
  /** Whole seconds. */
  duration?: number;
  /** The server has ended the running instant mission. */
  forDelete?: boolean;
  /** This device has asked the server to cancel the mission before its flight. */
  cancelRequested?: boolean;
  /** The mission's screen is drawn anew when it changes. Nothing sets it today. */
  renderKey?: string;
};

/** What the crew's work hangs on in the server's copy last merged: the plan, and the times that the server has had. */
export type KnownPlan = Pick<DisplayableMission, 'readyTime' | 'missionWorkflowVersionId'> & {
  actualStartTime?: string | null;
  actualEndTime?: string | null;
  missionId: MissionId;
  /** Of the pilot in command. */
  pilotId: number | null;
};

/** A copy on its way to become a new draft; it has only its own fields when the device held no result. */
export type ClonedMissionResult = Partial<Omit<MissionResult, 'id'>> & {
  id: string;
  clonedFromMissionId: MissionId;
  isCloningMission: boolean;
  error: string;
};

/** A failed upload. */
export type MissionError = {
  id: MissionId;
  /** JSON text. */
  lastError: string;
  timestamp: string;
  /** A later upload of the mission succeeded. */
  isCleared?: boolean;
};

/** How the flights of a copy have ended that the crew has backed up or given up. The server may not have heard of it. */
export type LeftLandings = Pick<MissionResult, 'id' | 'actualStartTime' | 'actualEndTime'> & {
  sorties: Pick<Sortie, 'id' | 'unsavedId' | 'takeOff' | 'status' | 'startTime' | 'endTime'>[];
};

// ---- slices

export type MissionResultsState = {
  isCurrentMissionNotInList: boolean;
  missionViewMode: DisplayState;
  missionResults: MissionResult[];
  /** Oldest first. */
  missionErrors: MissionError[];
  lastSyncDateTime?: string;
  /** The mission being planned is gone from the server; `temporaryMission` waits for the user's decision. */
  hasMissingMission: boolean;
  temporaryMission?: MissionResult;
  backupError: string | null;
  /** The backup was asked for on the mission's own screen. */
  backupIsFlying: boolean;
  clonedMissionResults: ClonedMissionResult[];
  instantMissionResult?: InstantMissionResult;
  /** The mission that was last deleted under its unsaved id: a start lets the other slices follow again. */
  lastDeletedId?: string;
  /** For the server's copies of their missions, as soon as the device gets these. */
  leftLandings: LeftLandings[];
};

export const initialMissionResultsState: MissionResultsState = {
  isCurrentMissionNotInList: false,
  missionViewMode: DisplayState.MISSION,
  missionResults: [],
  missionErrors: [],
  hasMissingMission: false,
  backupError: null,
  backupIsFlying: false,
  clonedMissionResults: [],
  leftLandings: [],
};

export type MissionStatusFilter = 'DRAFT' | 'NON_DRAFT';

/** What is fetched for a mission apart from the list. */
export type AdditionalDataMission = {
  id: MissionId;
  /** Found by a location search. */
  notams?: MissionNotam[];
  batterySets?: BatterySet[];
  exceptions?: { error: string; timestamp: string }[];
};

export type MissionListState = {
  /** The last refresh failed. */
  failed: boolean;
  missionList: DisplayableMission[];
  organisationList: Organisation[];
  statusFilter: MissionStatusFilter;
  orgSelected: SelectedOrganisation;
  /** Beside "INVALID": the organisation that the user may switch to. */
  fallbackOrganisationId?: number;
  /** Beside "INVALID": the organisation that was selected. */
  withdrawnOrganisationId?: number;
  additionalDataMissionList: AdditionalDataMission[];
  pullRefreshStatus: boolean;
  /** The list's record of a mission that is gone from the server, while the user decides. */
  temporaryMission?: DisplayableMission;
  shouldCloneMissions: boolean;
  /** The home route shows the instant-mission screen. */
  isForInstantMission: boolean;
  /** Last successful sync of each organisation's planning data. */
  orgUpdatedAt: { [organisationId: string]: string };
  missionsUpdatedAt: string | null;
};

export const initialMissionListState: MissionListState = {
  failed: false,
  missionList: [],
  organisationList: [],
  statusFilter: 'NON_DRAFT',
  orgSelected: null,
  additionalDataMissionList: [],
  pullRefreshStatus: false,
  shouldCloneMissions: false,
  isForInstantMission: false,
  orgUpdatedAt: {},
  missionsUpdatedAt: null,
};

export type MissionSelectionState = { currentMissionId: MissionId | null };

export const initialMissionSelectionState: MissionSelectionState = { currentMissionId: null };
