import { call, put, select } from 'typed-redux-saga';
import { updatingAttachmentDetails } from '@/api/attachments';
import { StatusCode } from '@/core/constants/errorNames';
import { logException } from '@/core/logging';
import { noteSession, type Session } from '@/core/tokens';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRefusal } from '@/features/missionSync/rules/refusals';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isServerId } from '@/features/missions/rules/ids';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import {
  setUpdateAttachmentDetailsStatus,
  type updateAttachmentDetails,
  updateStoredAttachmentDetails,
} from '../../actions';
import { withoutLink } from '../../rules/owners';
import { getAttachmentDetailsById } from '../../selectors';
import { AttachmentDetailsStatus } from '../../types';
import { headersIn } from './headersIn';

const { UPLOADING, SYNCED, REQUIRES_UPDATE } = AttachmentDetailsStatus;

function* send(attachmentId: number, session: Session, context: string) {
  const sent = yield* select(getAttachmentDetailsById, attachmentId);
  if (!sent || sent.status === SYNCED) return;
  const { missionId, name, description } = sent;
  if (!isServerId(missionId) || !(yield* select(getNetworkConnected))) {
    yield* put(setUpdateAttachmentDetailsStatus(attachmentId, REQUIRES_UPDATE));
    return;
  }
  yield* put(setUpdateAttachmentDetailsStatus(attachmentId, UPLOADING));
  try {
    const headers = yield* call(headersIn, session);
    const body = { description: withoutLink(description, missionId), name };
    const reply = yield* callServer(() => updatingAttachmentDetails(missionId, attachmentId, body, headers));
    const latest = yield* select(getAttachmentDetailsById, attachmentId);
    if (latest?.name !== name || latest.description !== description) return;
    yield* put(setUpdateAttachmentDetailsStatus(attachmentId, SYNCED));
    yield* put(updateStoredAttachmentDetails(attachmentId, reply.description ?? null, reply.name, reply.uploadTime));
    yield* call(writeState);
  } catch (failure) {
    // If the office has deleted the file, drop its new name, which would otherwise wait for ever.
    const isDeleted = getRefusal(failure) === StatusCode.NO_RESULT;
    yield* put(setUpdateAttachmentDetailsStatus(attachmentId, isDeleted ? SYNCED : REQUIRES_UPDATE));
    yield* call(logException, failure, context);
    yield* call(handleErrorCode, failure);
  }
}

/** Sends an attachment's newest name, after the request for an older one has ended. Never throws. */
export function* sendAttachmentDetails(attachmentId: number, session: Session, context: string) {
  yield* runOnce(
    `rename ${attachmentId}`,
    () => call(withLogoutRace(send), attachmentId, session, context),
    () => true,
  );
}

export function* doUpdateAttachmentDetails({ payload }: ReturnType<typeof updateAttachmentDetails>) {
  const { attachmentId, description, name } = payload;
  yield* put(updateStoredAttachmentDetails(attachmentId, description, name));
  yield* call(sendAttachmentDetails, attachmentId, noteSession(), 'update attachment details');
}
