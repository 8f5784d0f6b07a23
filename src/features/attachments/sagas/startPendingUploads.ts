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
 * Begins to send the files that wait, of one mission or of all. On a weak line they take minutes, so nobody waits for
 * them. Who asks again meanwhile has them gone through once more.
 */
export function* startPendingUploads(missionId?: MissionId) {
  yield* spawn(withLogoutRace(uploadOnce), missionId);
}
