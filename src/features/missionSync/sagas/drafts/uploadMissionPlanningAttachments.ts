import { call } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startPendingUploads } from '@/features/attachments/sagas/startPendingUploads';
import { doUploadPendingInFieldMaintenance } from '@/features/maintenance/sagas/doUploadPendingInFieldMaintenance';

/** Sends what has waited for the mission's id, after the mission's turn. Never throws. */
export function* uploadMissionPlanningAttachments(missionId: number) {
  try {
    yield* call(startPendingUploads, missionId);
    yield* call(doUploadPendingInFieldMaintenance, missionId);
  } catch (failure) {
    yield* call(logException, failure, 'uploading new mission attachments');
  }
}
