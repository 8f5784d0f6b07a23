import { call, put, select } from 'typed-redux-saga';
import { uploadingAttachment, uploadUrlOf } from '@/api/attachments';
import { logException } from '@/core/logging';
import type { Session } from '@/core/tokens';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { files } from '@/platform/files';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { attachmentUploadFailed, attachmentUploadStarted, attachmentUploadSuccess } from '../../actions';
import { toRename } from '../../rules/requests';
import { getAttachmentByPath, getFilePlace, getUploadPlace } from '../../selectors';
import { type AttachmentPlace, type StoredAttachment, StoredAttachmentStatus } from '../../types';
import { dropLostFile } from '../dropLostFile';
import { headersIn } from './headersIn';

function* post(path: string, sent: StoredAttachment, place: AttachmentPlace, session: Session) {
  const headers = yield* call(headersIn, session);
  const reply = yield* call(uploadingAttachment, path, uploadUrlOf(place, sent), sent.contentType, headers);
  const record = yield* select(getAttachmentByPath, path);
  if (!record) return;
  // During the upload, the file may have moved to a backup of its mission, or its flight may have got another id. Then
  // it has to be sent again to the new place.
  const { missionId, flightId = place.flightId } = (yield* select(getFilePlace, record)) ?? {};
  if (missionId !== place.missionId || flightId !== place.flightId) {
    yield* put(attachmentUploadFailed(path));
    return;
  }
  yield* put(attachmentUploadSuccess(path, reply, place));
  if (record.name !== sent.name && reply !== 204) yield* put(toRename({ ...record, id: reply.id }, record.name));
  yield* call(writeState);
}

function* upload(path: string, session: Session) {
  const record = yield* select(getAttachmentByPath, path);
  if (record?.status !== StoredAttachmentStatus.REQUIRES_UPLOADING) return;
  const place = yield* select(getUploadPlace, record);
  if (!place) return;
  yield* put(attachmentUploadStarted(path));
  try {
    yield* call(post, path, record, place, session);
  } catch (failure) {
    yield* put(attachmentUploadFailed(path));
    yield* call(logException, failure, `Uploading to mission ${path}`);
    if (!(yield* call(() => files.exists(path).catch(() => true)))) yield* call(dropLostFile, path);
  }
}

/**
 * Uploads a waiting file, if it can be sent yet. If the file is already being uploaded, waits for that and then tries
 * once more. Never throws.
 */
export function* uploadSingleAttachment(path: string, session: Session) {
  yield* runOnce(
    `upload ${path}`,
    () => call(withLogoutRace(upload), path, session),
    () => true,
  );
}
