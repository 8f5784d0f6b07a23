import { call } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { doUploadPendingAttachments } from '@/features/attachments/sagas/doUploadPendingAttachments';
import { doUploadPendingInFieldMaintenance } from '@/features/maintenance/sagas/doUploadPendingInFieldMaintenance';

/** What has waited for the mission's id. Files take their time, so nobody calls this in the mission's turn. Never throws. */
export function* uploadMissionPlanningAttachments(missionId: number) {
  try {
    yield* call(doUploadPendingAttachments, missionId);
    yield* call(doUploadPendingInFieldMaintenance, missionId);
  } catch (failure) {
    yield* call(logException, failure, 'uploading new mission attachments');
  }
}
