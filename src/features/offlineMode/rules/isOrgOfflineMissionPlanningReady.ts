import { type OfflineMissionPlanningDetails, OfflineModeStatus } from '../types';

export const isOrgOfflineMissionPlanningReady = (details?: OfflineMissionPlanningDetails | null): boolean =>
  Boolean(details?.lastDownloadTime) &&
  details?.status !== OfflineModeStatus.NOT_AVAILABLE &&
  Boolean(details?.workflowDocumentations?.length);
