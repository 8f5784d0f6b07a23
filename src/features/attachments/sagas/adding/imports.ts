import { call, put, select } from 'typed-redux-saga';
import { generateUnsavedId } from '@/core/ids';
import { explainBeforePhotoPicker } from '@/features/device/service/filePermissions';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { pickers } from '@/platform/pickers';
import { copyFileToAttachment, copyImageToAttachment, type onAttachFile, type onAttachImage } from '../../actions';
import { nameImport } from '../../rules/names';
import { contentTypeOf } from '../../service/attachmentFiles';
import { tell } from '../tell';
import { keepFile } from './keepFile';

export function* doAttachImage({ payload }: ReturnType<typeof onAttachImage>) {
  if (!(yield* call(explainBeforePhotoPicker))) return;
  try {
    const photo = yield* call(pickers.pickPhoto);
    if (!photo) return;
    const { path, type, name } = photo;
    yield* put(copyImageToAttachment(path, type ?? contentTypeOf(path), name, payload.unsavedMissionId));
  } catch (failure) {
    yield* call(tellPickerFailure, failure);
    throw failure;
  }
}

export function* doAttachFile({ payload }: ReturnType<typeof onAttachFile>) {
  try {
    const file = yield* call(pickers.pickFile);
    if (!file) return;
    const type = file.type ?? contentTypeOf(file.path);
    yield* put(copyFileToAttachment({ ...file, uri: file.path, type }, payload.unsavedMissionId));
  } catch (failure) {
    yield* call(tellPickerFailure, failure);
    throw failure;
  }
}

const tellPickerFailure = (failure: unknown) =>
  (failure as { isUnreadable?: boolean }).isUnreadable
    ? tell('Unable to Access File', 'Could not read the selected file. Please try again.')
    : tell('Unable to Select File', 'Please check your permissions and try again.');

function* importFile(uri: string, contentType: string, fileName: string | null | undefined, link: string | null) {
  const unsavedId = generateUnsavedId();
  try {
    yield* call(keepFile, {
      uri,
      name: nameImport(fileName),
      description: link,
      contentType,
      purpose: null,
      requirementId: null,
      entityType: 'Mission',
      entityId: yield* select(getCurrentMissionId),
      entityUnsavedId: unsavedId,
      unsavedId,
    } as const);
  } catch (failure) {
    yield* call(tell, 'Unable to Attach File', 'Could not copy the selected file. Please try again.');
    throw failure;
  }
}

export function* doCopyImageToAttachment({ payload }: ReturnType<typeof copyImageToAttachment>) {
  yield* call(importFile, payload.path, payload.type, payload.name, payload.unsavedId ?? null);
}

export function* doCopyFileToAttachment({ payload }: ReturnType<typeof copyFileToAttachment>) {
  const { path, type, name } = payload.file;
  const link = payload.unsavedMissionId ?? (yield* select(getCurrentMissionId));
  yield* call(importFile, path, type, name, link === null ? null : String(link));
}
