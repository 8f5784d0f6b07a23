import { sessionPart } from '@/core/session';
import type { OrgRefreshOutcome } from '../types';

const getPart = sessionPart(() => ({
  refreshes: new Map<number, Promise<OrgRefreshOutcome>>(),
  syncingOrgIds: new Set<number>(),
}));

/** By organisation, the outcome of the refresh that runs for it. */
export const runningOrgRefreshes = () => getPart().refreshes;

/** Organisations that a sync on demand is bringing up to date. */
export const syncingCurrentOrgIds = () => getPart().syncingOrgIds;
