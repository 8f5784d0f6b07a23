import { sessionPart } from '@/core/session';
import type { OrgRefreshOutcome } from '../types';

const getPart = sessionPart(() => ({
  refreshes: new Map<number, Promise<OrgRefreshOutcome>>(),
  syncingOrgIds: new Set<number>(),
}));

/** The running refreshes by organisation id. Each promise gives the outcome. */
export const runningOrgRefreshes = () => getPart().refreshes;

/** The organisations that are being synced on demand. */
export const syncingCurrentOrgIds = () => getPart().syncingOrgIds;
