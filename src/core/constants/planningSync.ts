import { setSyncDiagnosticsEnabled } from '../syncDiagnostics';

export enum PlanningFetchStrategy {
  BATCHED,
  BULK,
  ONE_BY_ONE,
}

/** Switches of the organisation sync and of the refreshes at launch, read at each use. */
export const planningSyncFlags = {
  fetchStrategy: PlanningFetchStrategy.BATCHED,
  throttleRecentSync: true,
  /** Also the time for which an organisation counts as synced recently. */
  resyncThrottleSeconds: 60,
  /** Steps that a throttled sync still runs. */
  throttleExemptSteps: {
    planningDetails: false,
    batterySets: false,
    workgroups: false,
    notices: false,
    offlinePrep: false,
  },
  scopeSyncToPlanning: true,
  staleAfterMinutes: 60,
  skipIdleListRefresh: true,
  refreshUserOnPull: true,
  refreshAfterAppUpdate: true,
  diagnostics: true,
};

// These functions are for trying out the switches. The app itself never calls them.

/** @public */
export const setPlanningFetchStrategy = (strategy: PlanningFetchStrategy) => {
  planningSyncFlags.fetchStrategy = strategy;
};
/** @public */
export const setPlanningSyncThrottleEnabled = (isOn: boolean) => {
  planningSyncFlags.throttleRecentSync = isOn;
};
/** @public */
export const setPlanningSyncThrottleSeconds = (seconds: number) => {
  planningSyncFlags.resyncThrottleSeconds = seconds;
};
/** @public */
export const setPlanningSyncStepExempt = (
  step: keyof typeof planningSyncFlags.throttleExemptSteps,
  isExempt: boolean,
) => {
  planningSyncFlags.throttleExemptSteps[step] = isExempt;
};
/** @public */
export const setPlanningSyncScopedToPlanning = (isOn: boolean) => {
  planningSyncFlags.scopeSyncToPlanning = isOn;
};
/** @public */
export const setPlanningSyncDiagnosticsEnabled = (isOn: boolean) => {
  planningSyncFlags.diagnostics = isOn;
  setSyncDiagnosticsEnabled(isOn);
};

/** The steps of a planning sync, in the order in which their failures are listed, with their names for the user. */
export const PLAN_MISSION_STEP_LABELS = {
  planningDetails: 'planning details',
  notices: 'LOTAMs',
  batterySets: 'battery sets',
  workgroups: 'workgroups',
} as const;

export type PlanMissionStep = keyof typeof PLAN_MISSION_STEP_LABELS;

/** Returns the known steps of the list, without repeats and in the order of the labels. */
export const orderSyncSteps = (steps?: readonly string[] | null): PlanMissionStep[] =>
  (Object.keys(PLAN_MISSION_STEP_LABELS) as PlanMissionStep[]).filter((step) => steps?.includes(step));
