import { Refusal } from './context';
import type {
  BatterySet,
  Craft,
  Equipment,
  FormResponses,
  Mission,
  MissionRole,
  Notice,
  Organisation,
  Person,
  Personnel,
  Ref,
  RegisterEntry,
  SavedLocation,
  Time,
  UserAuthority,
  UserNotification,
  WorkflowVersion,
} from './types';

/** Everything that can change, as plain data. What never changes is in `demo/`. */
export type World = {
  /** The last id given out. */
  lastId: number;
  users: { [userId: string]: UserState };
  organisations: OrganisationRecord[];
  /** RPAs of all organisations; some share them. */
  crafts: Craft[];
  missions: MissionRecord[];
  notices: NoticeRecord[];
  notifications: (UserNotification & { userId: number; organisationId: number })[];
  /** A person or RPA that is missing here is ACTIVE and passes. */
  registers: { persons: { [personId: string]: RegisterEntry }; rpas: { [rpaId: string]: RegisterEntry } };
  /** Uploaded files in base64, by attachment id. `fileOf` finds those of the demo data too. */
  files: { [attachmentId: string]: { contentType: string; base64: string } };
  licences: { [userId: string]: UserAuthority[] };
  flightLogs: { organisationId: number; fileName: string; checksum: string }[];
  incidentReports: { id: number; userId: number; report: object; attachmentIds: number[] }[];
};

export type UserState = {
  /** The preferences by component, such as "orvane_onboardingDone". */
  preferences: { [component: string]: object };
  notamCredentialsConfigured: boolean;
  pushTokens: string[];
};

export type OrganisationRecord = Omit<Organisation, 'owner' | 'permissions' | 'roles'> & {
  members: { [userId: string]: Pick<Organisation, 'owner' | 'permissions' | 'roles'> };
  craftIds: number[];
  equipment: Equipment[];
  batterySets: BatterySet[];
  workflows: WorkflowVersion[];
  missionTypes: Ref[];
  missionRoles: MissionRole[];
  personnel: Personnel[];
  savedLocations: SavedLocation[];
  workgroups: Workgroup[];
  projects: (Ref & { startDate: Time; endDate: Time | null })[];
  missionObjectives: Ref[];
};

export type Workgroup = Ref & {
  archived: boolean;
  personnelList: Person[];
  rpaList: { id: number; nickname: string }[];
  workflowList: { id: number }[];
  defaultMissionWorkflow:
    | null
    | (Ref & { activeVersionId: number; creationTime: Time; modificationTime: Time; archived: boolean });
  defaultOperationType:
    | null
    | (Ref & { description: string; active: boolean; selectable: boolean; coreType: string | null });
  defaultMaximumHeight: number | null;
};

/** The fields of a mission that are computed at each request. */
export type WorkedOut =
  | 'organisationName'
  | 'crafts'
  | 'craftNicknames'
  | 'equipment'
  | 'rpaTypes'
  | 'rpaTypeMaintenance'
  | 'latestApproval'
  | 'missionNoticeList'
  | 'availableActions';

export type MissionRecord = Omit<Mission, WorkedOut> & {
  /** Data that the app never gets. */
  kept: {
    creatorId: number;
    noAccessFor: number[];
    equipmentIds: number[];
    /** The mission's own answers; flights hold theirs. */
    answers: FormResponses;
    /** Values that the office has set for fields that are computed otherwise. */
    set: Partial<Pick<Mission, WorkedOut>>;
  };
};

export type NoticeRecord = Omit<Notice, 'currentUserAcknowledgementTime'> & {
  organisationId: number;
  acknowledgements: { [userId: string]: Time };
};

export const newId = (world: World): number => {
  world.lastId += 1;
  return world.lastId;
};

export const organisationsOf = (world: World, userId: number) =>
  world.organisations.filter(({ members }) => members[userId]);

/** The organisation. Throws a 403 if the user does not belong to it or lacks the given permission. */
export const organisationFor = (
  world: World,
  userId: number,
  organisationId: number,
  permission?: string,
): OrganisationRecord => {
  const organisation = world.organisations.find(({ id }) => id === organisationId);
  const member = organisation?.members[userId];
  if (!organisation || !member) throw new Refusal(403, 'You have no access to this organisation.');
  if (permission && !member.permissions.includes(permission))
    throw new Refusal(403, `You lack the permission ${permission} in ${organisation.name}.`);
  return organisation;
};

export const canSee = (mission: MissionRecord, userId: number): boolean =>
  !mission.kept.noAccessFor.includes(userId) &&
  (mission.kept.creatorId === userId || mission.missionCrewDetails.some(({ person }) => person.id === userId));

/** The mission. Throws a 404 if there is none, and a 403 if the user may not see it. */
export const missionFor = (world: World, userId: number, missionId: number): MissionRecord => {
  const mission = world.missions.find(({ id }) => id === missionId);
  if (!mission) throw new Refusal(404, 'There is no such mission.');
  if (!canSee(mission, userId)) throw new Refusal(403, 'You have no access to this mission.');
  return mission;
};
