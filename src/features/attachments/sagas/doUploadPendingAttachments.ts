import type { MissionId } from '@/features/missions/types';

/** Not built yet: photos and files stay on the device as pending. */
export function* doUploadPendingAttachments(_missionId?: MissionId) {}
