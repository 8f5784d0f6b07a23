import type { MissionId } from '@/features/missions/types';

/** Not built yet: maintenance records stay on the device and dirty. */
export function* doUploadPendingInFieldMaintenance(_missionId?: MissionId) {}
