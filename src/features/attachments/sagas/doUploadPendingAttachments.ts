import { call, select } from 'typed-redux-saga';
import { noteSession } from '@/core/tokens';
import type { MissionId } from '@/features/missions/types';
import { getAllPendingMissionDetailsAttachments } from '../selectors';
import { sendAttachmentDetails } from './sending/sendAttachmentDetails';
import { uploadWaitingFiles } from './sending/uploadWaitingFiles';

/** Sends the files and then the new names that wait, of one mission or of all. What fails waits for the next sync. */
export function* doUploadPendingAttachments(missionId?: MissionId) {
  const session = noteSession();
  yield* call(uploadWaitingFiles, missionId, session);
  for (const details of yield* select(getAllPendingMissionDetailsAttachments))
    if (missionId === undefined || details.missionId === missionId)
      yield* call(sendAttachmentDetails, details.attachmentId, session, 'update pending attachment details');
}
