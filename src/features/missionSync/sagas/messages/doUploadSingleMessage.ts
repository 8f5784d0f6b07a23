import { call, join, put, spawn } from 'typed-redux-saga';
import { updateMissionDiscussions } from '@/api/missions';
import { logException } from '@/core/logging';
import { updateMissionDiscussionsUploadingStatus } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { type MissionDiscussion, type MissionId, MissionMessageType } from '@/features/missions/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { writeState } from '../writeState';

type Message = Pick<MissionDiscussion, 'body' | 'issuedAt'>;

function* upload(missionId: number, { body, issuedAt }: Message) {
  const mark = (status: MissionMessageType, answer?: MissionDiscussion) =>
    put(updateMissionDiscussionsUploadingStatus(missionId, status, body, issuedAt, answer));
  try {
    yield* mark(MissionMessageType.UPLOADING);
    yield* call(writeState);
    const answer = yield* callPlatform((headers) => updateMissionDiscussions({ missionId, body }, headers));
    yield* mark(MissionMessageType.UPLOADED, answer);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doUploadSingleMessage');
    yield* mark(MissionMessageType.REQUIRES_UPLOADING);
    yield* call(handleErrorCode, failure);
  }
}

/** Never fails. The upload goes on if its caller is cancelled, because a message must not be sent twice. */
export function* doUploadSingleMessage(missionId: MissionId, message: Message) {
  if (isServerId(missionId)) yield* join(yield* spawn(upload, missionId, message));
}
