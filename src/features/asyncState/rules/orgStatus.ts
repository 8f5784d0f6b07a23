import { planningSyncFlags } from '@/core/constants/planningSync';
import { idlePlanMissionOrgStatus, type PlanMissionOrgStatus, type PlanMissionOrgStatuses } from '../types';

type StatusPayload = PlanMissionOrgStatus & { orgId: number };

export const applyOrgStatus = (
  statuses: PlanMissionOrgStatuses,
  { orgId, status, error, failedSteps, failedWhileOffline, lastSyncedAt }: StatusPayload,
): PlanMissionOrgStatuses => ({
  ...statuses,
  [orgId]: {
    status,
    error,
    failedSteps,
    failedWhileOffline,
    lastSyncedAt: lastSyncedAt ?? statuses[orgId]?.lastSyncedAt ?? null,
  },
});

/** Runs after a reconnection. Clears the errors of syncs that failed offline, but keeps `failedWhileOffline`. */
export const clearOfflineFailures = (statuses: PlanMissionOrgStatuses): PlanMissionOrgStatuses => {
  const failed = Object.entries(statuses).filter(
    ([, { status, failedWhileOffline }]) => status === 'error' && failedWhileOffline,
  );
  if (failed.length === 0) return statuses;
  const cleared = failed.map(([orgId, entry]) => [orgId, { ...entry, status: 'idle', error: null, failedSteps: [] }]);
  return { ...statuses, ...Object.fromEntries(cleared) };
};

export const clearOrgError = (statuses: PlanMissionOrgStatuses, orgId: number): PlanMissionOrgStatuses => ({
  ...statuses,
  [orgId]: { ...idlePlanMissionOrgStatus, lastSyncedAt: statuses[orgId]?.lastSyncedAt ?? null },
});

export const isOrgSyncedRecently = (status?: PlanMissionOrgStatus, now = Date.now()): boolean => {
  const last = Date.parse(status?.lastSyncedAt ?? '') || 0;
  return last > 0 && now - last < Math.max(planningSyncFlags.resyncThrottleSeconds, 0) * 1000;
};
