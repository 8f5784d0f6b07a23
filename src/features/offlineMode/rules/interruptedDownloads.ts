import { type OfflineModeState, OfflineModeStatus } from '../types';
import { isOrgOfflineMissionPlanningReady } from './isOrgOfflineMissionPlanningReady';

/** Marks downloads as failed that were running when the app was closed. */
export const clearInterruptedDownloads = ({ offlineMissionPlanningDetailsList }: OfflineModeState) => ({
  offlineMissionPlanningDetailsList: offlineMissionPlanningDetailsList.map((entry) => {
    if (entry.status !== OfflineModeStatus.SYNCING) return entry;
    const isReady = isOrgOfflineMissionPlanningReady(entry);
    return { ...entry, status: isReady ? OfflineModeStatus.LAST_SYNCED : OfflineModeStatus.FAILED };
  }),
});
