import type { DisplayableMission, MissionId, MissionResult, MissionStatus } from '@/features/missions/types';

export type ServerMissionEntry = {
  /** The working copy's, undefined when the device holds none. */
  status?: MissionStatus;
  mission: DisplayableMission;
  isPreDepartureRequired?: boolean;
  /** Made for a newer app. */
  isUnsupported?: boolean;
};

export type DraftEntry = {
  status: MissionStatus.DRAFT;
  mission: MissionResult;
  /** The app cannot open it. */
  hasUnsupportedAdditionalAuthority: boolean;
};

/** What a mission card is about. */
export type MissionListEntry = ServerMissionEntry | DraftEntry;

export type DividerRow = { type: 'DIVIDER'; name: string };
/** Names its mission and nothing more, so that a change of the mission leaves the list as it is. */
export type MissionRow = { type: 'MISSION'; missionId: MissionId };
export type ListRow = DividerRow | MissionRow;

/** Whether the user may go on to plan a mission, and what to tell them when not. */
export type PlanningAvailability = {
  value: boolean;
  title: string;
  body: string;
  /** To be sent to instant missions instead. */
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

/** One failure to show. */
export type SyncBannerEntry = {
  key: SyncBannerKey;
  organisationName?: string;
  message: string;
  onRetry: () => void;
};

/** The banners dismissed, and the failure for which they were. */
export type SyncBannerDismissal = { failure: string; keys: SyncBannerKey[] };
