import { call, put, select } from 'typed-redux-saga';
import { files } from '@/platform/files';
import { fileViewer } from '@/platform/fileViewer';
import { resetAttachmentStatus, type viewAttachmentByPath, type viewDocument } from '../../actions';
import { getAttachmentById } from '../../selectors';
import { dropLostFile } from '../dropLostFile';
import { tell } from '../tell';

/**
 * Whether the file may be an app. Android would offer to install it, although it looks like a harmless attachment. It
 * would do the same for a content type with a `*`.
 */
const mayBeProgram = (contentType: string) => /android\.package-archive|\*/i.test(contentType);

function* show(path: string | null, contentType: string, id: number | null, isAuthorityAttachment?: boolean) {
  if (path && (yield* call(files.exists, path))) {
    try {
      if (mayBeProgram(contentType)) throw new Error('Programs are not opened');
      yield* call(fileViewer.open, path, contentType);
    } catch (failure) {
      yield* call(tell, 'Unable to Open File', 'This file type may not be supported on your device.');
      throw failure;
    }
  } else if (path && id === null) yield* call(dropLostFile, path);
  else {
    yield* call(tell, 'No local file found, please press to download again');
    yield* put(resetAttachmentStatus(id, isAuthorityAttachment));
  }
}

export function* doShowAttachmentByPath({ payload }: ReturnType<typeof viewAttachmentByPath>) {
  yield* call(show, payload.path, payload.contentType, payload.id, payload.isAuthorityAttachment);
}

export function* doDownloadAndShowDocument({ payload }: ReturnType<typeof viewDocument>) {
  const record = yield* select(getAttachmentById, payload.missionId, payload.attachmentId);
  if (record) yield* call(show, record.path, record.contentType, record.id);
  else yield* call(tell, "Can't find document");
}
