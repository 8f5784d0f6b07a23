import type { DisplayableMission, MissionId, MissionResult, MissionStatus } from '@/features/missions/types';

export type ServerMissionEntry = {
  /** The status of the working copy; undefined if the device has no copy. */
  status?: MissionStatus;
  mission: DisplayableMission;
  isPreDepartureRequired?: boolean;
  /** The mission needs a newer version of the app. */
  isUnsupported?: boolean;
};

export type DraftEntry = {
  status: MissionStatus.DRAFT;
  mission: MissionResult;
  /** The draft has additional authorities, so the app cannot open it. */
  hasUnsupportedAdditionalAuthority: boolean;
};

/** The mission or draft that a card shows. */
export type MissionListEntry = ServerMissionEntry | DraftEntry;

export type DividerRow = { type: 'DIVIDER'; name: string };
/** Contains only the mission's id, so that the list does not change when the mission does. */
export type MissionRow = { type: 'MISSION'; missionId: MissionId };
export type ListRow = DividerRow | MissionRow;

/** Whether the user may plan a mission, and the message to show if not. */
export type PlanningAvailability = {
  value: boolean;
  title: string;
  body: string;
  /** The user is sent to instant missions instead. */
  redirect?: boolean;
  isError?: boolean;
  canRetry?: boolean;
};

export enum SyncBannerMode {
  ALL = 'all',
  SINGLE = 'single',
  COMBINED = 'combined',
  MESSAGE_ONLY = 'messageOnly',
  NONE = 'none',
}

export type SyncBannerKey = 'planningSync' | 'missionList' | 'combined';

export type SyncBannerEntry = {
  key: SyncBannerKey;
  organisationName?: string;
  message: string;
  onRetry: () => void;
};

/** The banners that the user has dismissed, and the failure that they were about. */
export type SyncBannerDismissal = { failure: string; keys: SyncBannerKey[] };
