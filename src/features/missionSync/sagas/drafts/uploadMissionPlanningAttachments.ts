import { call } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startPendingUploads } from '@/features/attachments/sagas/startPendingUploads';
import { doUploadPendingInFieldMaintenance } from '@/features/maintenance/sagas/doUploadPendingInFieldMaintenance';

/**
 * Sends the files and maintenance records that have waited for the mission's id. To be called outside `inTurn`,
 * because files can take minutes. Never throws.
 */
export function* uploadMissionPlanningAttachments(missionId: number) {
  try {
    yield* call(startPendingUploads, missionId);
    yield* call(doUploadPendingInFieldMaintenance, missionId);
  } catch (failure) {
    yield* call(logException, failure, 'uploading new mission attachments');
  }
}
