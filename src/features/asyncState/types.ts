import type { PlanMissionStep } from '@/core/constants/planningSync';
import type { NormalizedError } from '@/core/errors';

export const AsyncStateKeys = {
  AIRSPACE: 'airspace',
  ATTACHMENT: 'attachment',
  FLIGHT_LOGGING: 'flightLogging',
  IN_FIELD_MAINTENANCE: 'inFieldMaintenance',
  INSTANT_MISSION: 'instantMission',
  MAP_STYLE: 'mapStyle',
  MISSION_DETAILS: 'missionDetails',
  MISSION_LIST: 'missionList',
  MISSION_RESULTS: 'missionResults',
  NATIVE_CAPABILITIES: 'nativeCapabilities',
  NOTIFICATION: 'notification',
  OFFLINE_MODE: 'offlineMode',
  ORG_DETAILS: 'orgDetails',
  PLAN_MISSION: 'planMission',
  SERVER_DOCUMENTATION: 'serverDocumentation',
  SETTINGS: 'settings',
  VERIFICATION: 'verification',
  HOME: 'home',
} as const;

export type PlanMissionStatus = {
  loading: boolean;
  saving: boolean;
  updating: boolean;
  loadingDraft: boolean;
  submittingApproval: boolean;
  removing: boolean;
  /** The last failure to create a mission, a text that the planning screens parse. */
  error: string | null;
  syncing: boolean;
};

export type PlanMissionOrgStatus = {
  status: 'idle' | 'loading' | 'success' | 'error';
  error: NormalizedError | null;
  failedSteps: PlanMissionStep[];
  /** Stays true after a reconnection has cleared the failure, so that a manual sync is still offered. */
  failedWhileOffline: boolean;
  lastSyncedAt: string | null;
};

export type PlanMissionOrgStatuses = Record<number, PlanMissionOrgStatus>;

/** The status of every organisation without an entry. */
export const idlePlanMissionOrgStatus: PlanMissionOrgStatus = {
  status: 'idle',
  error: null,
  failedSteps: [],
  failedWhileOffline: false,
  lastSyncedAt: null,
};

export const initialAsyncStateState = {
  airspace: { fetchNoticeLoading: false, loading: false, loadingMissionData: false },
  attachment: { loading: false },
  flightLogging: { loading: false },
  inFieldMaintenance: { loading: false },
  instantMission: { airspaceCheckLoading: false, instantMissionLoading: false, calibrating: false },
  mapStyle: { loading: false },
  missionDetails: { fetchNoticeLoading: false, loadingBatterySets: false, loadingNotams: false },
  missionList: { loading: false },
  missionResults: {
    backupLoading: false,
    /** An alert with a question about a mission is open. */
    isCrewAsked: false,
    isCloningMission: false,
    isDraftSyncing: false,
    isDraftSyncingInMissionPlanning: false,
    isSavingMissionInPlanning: false,
    isMissionDiscussionsSyncing: false,
    loading: false,
    missingMissionCheckLoading: false,
    missionSyncing: false,
    syncing: false,
  },
  nativeCapabilities: { isLoadingDeviceInfo: false },
  notification: { userNotificationsLoading: false, userNotificationsSyncing: false },
  offlineMode: { syncingStatus: false },
  orgDetails: {
    loading: false,
    backgroundLoading: false,
    /** Organisations whose details the sweep has yet to load. */
    loadingOrgIds: [] as number[],
  },
  planMission: {
    isPreparingDraftData: false,
    resubmitLoading: false,
    isSavingDraft: false,
    loadingRegisters: false,
    status: {
      loading: false,
      saving: false,
      updating: false,
      loadingDraft: false,
      submittingApproval: false,
      removing: false,
      error: null,
      syncing: false,
    } as PlanMissionStatus,
    orgStatus: {} as PlanMissionOrgStatuses,
  },
  serverDocumentation: { loading: false },
  settings: { isDownloading: false },
  verification: { loading: false },
  home: { isSwitchingMissionType: false },
};

export type AsyncStateState = typeof initialAsyncStateState;
