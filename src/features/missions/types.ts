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
  /** Only on messages written on this device, until the server has accepted them. */
  status?: MissionMessageType;
  /** Only on messages from the server. */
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
  /** The server's id; missing until the server has the flight. */
  id?: number | null;
  /** The text id of a flight made on the device. It stays beside `id`, because photos and logs refer to it. */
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
  /** The fields that were changed in a `dirty` flight; undefined if all of it is unsent. Never sent. */
  editedFields?: (keyof Sortie)[];
  /**
   * The earlier texts of `notes` that were replaced here: first the server's last one, then the crew's. Never sent.
   */
  seenNotes?: string[];
  /** Only for a flight flown or added on this device: whether the server has accepted that. Never sent. */
  takeOff?: 'unsent' | 'sent';
  /** The flight's old ids, until its files have moved to the new ones. Never sent. */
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

/** A flight as the server sends it: with whole records of unlisted entries, and without the device's own marks. */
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

/** Person and role are empty records if a mission planned offline names one that the device does not know. */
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
  /** A mission above the level that the app supports is listed, but can't be opened. */
  featureLevel: number;
  modelVersion: number;
  isDummy: boolean;
  creationTime?: string;
  /** Tells merges which copy is newer. Compared as an instant, not as text. */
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
  craftIds: number[] | null;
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
  /** The device's text id, kept after the server has given the mission a number. */
  unsavedMissionId?: string | null;
  status: MissionStatus;
  outcome?: MissionOutcome | null;
  /** By number, except that the crew's current flight is the last. */
  sorties: Sortie[];
  /** Flights removed on the device that the server may still list. */
  skippedSorties?: { id?: number | null; unsavedId?: string }[];
  /** Others have flown on after the end given here, which does not count. The crew has not been told yet. */
  isFlownOn?: boolean;
  formResponses: FormResponsesByStep;
  /** The step of the answers stored last. */
  currentStep?: WorkflowStep;
  missionStep?: MissionStep;
  /** The crew has begun to fill the forms of a landed flight here, and has not gone on from them yet. */
  isReportBegun?: boolean;
  /** The RPA, listed or not, with which a flight was last set up. The checks answered since are about this RPA. */
  confirmedRpa?: number | string | null;
  /** A post of the mission is queued or runs. */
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
   * The fields of the plan that are still to be sent; undefined if there are none. An empty list means that only the
   * start of the draft is still to be sent. A draft that the server does not know has no list and is sent whole.
   */
  editedFields?: PlanField[];
  /** Others have submitted the draft without the edits held here, which wait. Says whether the user was told. */
  submittedElsewhere?: 'untold' | 'told';
  /** Set if this device has asked the server to start or to delete the draft, because the reply may be lost. */
  requestedEnd?: 'start' | 'removal';
  /**
   * The draft with the crew's edits, as it was when others ended its planning: the user decides what becomes of it.
   */
  cutOffDraft?: MissionResult;
  noticeAcknowledgementList?: MissionNoticeAcknowledgement[];
  /** The time of the server's copy that was last merged, or that came as the reply to an upload. */
  modificationTime?: string;
  actualStartTime?: string | null;
  actualEndTime?: string | null;
  /**
   * An end that the server may have got before the work that still waits here. As long as it equals `actualEndTime`,
   * finding that end on the server does not prove that this work has arrived.
   */
  knownEndTime?: string | null;
  /** The end of an instant mission that follows from a duration entered here, until the server has accepted it. */
  correctedEnd?: string;
  /**
   * The crew has gone on with its instant mission after a failed completion. Even if the server calls it completed,
   * the mission ends here only when the crew completes it again.
   */
  isReopened?: boolean;
  /** The crew went back from post-flight to flying. */
  backToFly?: boolean;
  /** The server no longer accepts this copy: it is to be saved as a new mission. */
  forBackup?: boolean;
  forBackupMessage?: string;
  /** Server id that the copy had when it was marked for backup. */
  originalMissionId?: number;
  /**
   * The `modificationTime` of a mission that looked open although the server had refused a post. The mark for backup
   * stays until the mission has changed.
   */
  refusedVersion?: string;
  knownPlan?: KnownPlan;
  /** Only for a new backup: the ids in its source, until all slices have moved and been written. */
  movingFrom?: { missionId: number; flights: { id: number; unsavedId: string }[] };
  jurisdiction?: string;
  ruleset?: string;
  offlineCandidateDetails?: OfflineMissionCandidate;
  /** The record as it was before the last step of an instant mission. */
  previousCopy?: MissionResult | null;
  // Only for instant missions:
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
  /** The mission's screen is redrawn when this changes. Nothing sets it at present. */
  renderKey?: string;
};

/** The plan and times in the server's last merged copy. If they differ later, the office has changed them. */
export type KnownPlan = Pick<DisplayableMission, 'readyTime' | 'missionWorkflowVersionId'> & {
  actualStartTime?: string | null;
  actualEndTime?: string | null;
  missionId: MissionId;
  /** The pilot in command. */
  pilotId: number | null;
};

/** A working copy on its way to a new draft. If the device had no copy, it has only the fields below. */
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

/** The landings of a working copy that the crew has backed up or deleted. The server may not know of them yet. */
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
  /**
   * The text id of the mission that was deleted last. The next start repeats the deletion in the other slices, in case
   * they were not written.
   */
  lastDeletedId?: string;
  /** Landings that are sent as soon as the device gets the server's copy of their mission again. */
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

/** Data of a mission that is fetched separately from the list. */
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
  /** Only if `orgSelected` is "INVALID": the organisation that the user may switch to. */
  fallbackOrganisationId?: number;
  /** Only if `orgSelected` is "INVALID": the organisation that was selected before. */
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
