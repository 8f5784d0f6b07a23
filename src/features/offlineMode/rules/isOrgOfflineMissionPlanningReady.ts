import { type OfflineMissionPlanningDetails, OfflineModeStatus } from '../types';

/** Whether missions of the organisation can be planned without a connection. */
export const isOrgOfflineMissionPlanningReady = (details?: OfflineMissionPlanningDetails | null): boolean =>
  Boolean(details?.lastDownloadTime) &&
  details?.status !== OfflineModeStatus.NOT_AVAILABLE &&
  Boolean(details?.workflowDocumentations?.length);
