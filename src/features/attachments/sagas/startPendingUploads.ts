import { call, spawn } from 'typed-redux-saga';
import type { MissionId } from '@/features/missions/types';
import { runOnce } from '@/store/sagas/runOnce';
import { userWorker } from '@/store/sagas/userWorker';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { doUploadPendingAttachments } from './doUploadPendingAttachments';

const upload = userWorker({ doUploadPendingAttachments });

function* uploadOnce(missionId?: MissionId) {
  yield* runOnce(
    `pending files ${missionId ?? 'of all'}`,
    () => call(upload, missionId),
    () => true,
  );
}

/**
 * Starts to send the waiting files of one mission or of all, without waiting for the end: on a slow connection this
 * takes minutes. If it is called again meanwhile, the files are gone through once more.
 */
export function* startPendingUploads(missionId?: MissionId) {
  yield* spawn(withLogoutRace(uploadOnce), missionId);
}
