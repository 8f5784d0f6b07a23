import type { DisplayableMission, MissionResult, MissionStatus } from '../missions/types';

/** A mission row of the home list. Rows of other organisations' running missions carry only status and mission. */
export type MissionListEntry = {
  type?: 'MISSION';
  /** The working copy's, undefined when the device holds none. */
  status?: MissionStatus;
  /** The server's record; the working copy in the rows of drafts. */
  mission: DisplayableMission | MissionResult;
  isPreDepartureRequired?: boolean;
  /** Made for a newer app. Never on drafts. */
  isUnsupported?: boolean;
  /** Drafts only. */
  hasUnsupportedAdditionalAuthority?: boolean;
};

export type DividerEntry = { type: 'DIVIDER'; name: string };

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
