import { call, select } from 'typed-redux-saga';
import { noteSession } from '@/core/tokens';
import type { MissionId } from '@/features/missions/types';
import { getAllPendingMissionDetailsAttachments } from '../selectors';
import { sendAttachmentDetails } from './sending/sendAttachmentDetails';
import { uploadWaitingFiles } from './sending/uploadWaitingFiles';

/**
 * Sends the waiting files and then the new names, for one mission or for all. Whatever fails is sent again with the
 * next sync.
 */
export function* doUploadPendingAttachments(missionId?: MissionId) {
  const session = noteSession();
  yield* call(uploadWaitingFiles, missionId, session);
  for (const details of yield* select(getAllPendingMissionDetailsAttachments))
    if (missionId === undefined || details.missionId === missionId)
      yield* call(sendAttachmentDetails, details.attachmentId, session, 'update pending attachment details');
}
