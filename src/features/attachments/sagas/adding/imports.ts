import { call, put, select } from 'typed-redux-saga';
import { generateUnsavedId } from '@/core/ids';
import { explainBeforePhotoPicker } from '@/features/device/service/filePermissions';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { pickers } from '@/platform/pickers';
import { copyFileToAttachment, copyImageToAttachment, type onAttachFile, type onAttachImage } from '../../actions';
import { nameImport } from '../../rules/names';
import { contentTypeOf } from '../../service/attachmentFiles';
import { tell } from '../tell';
import { keepFile } from './keepFile';

export function* doAttachImage({ payload }: ReturnType<typeof onAttachImage>) {
  const missionId = yield* select(getCurrentMissionId);
  if (!(yield* call(explainBeforePhotoPicker))) return;
  try {
    const photo = yield* call(pickers.pickPhoto);
    if (!photo) return;
    const { path, type, name } = photo;
    yield* put(copyImageToAttachment(path, type ?? contentTypeOf(path), name, missionId, payload.unsavedMissionId));
  } catch (failure) {
    yield* call(tellPickerFailure, failure);
    throw failure;
  }
}

export function* doAttachFile({ payload }: ReturnType<typeof onAttachFile>) {
  const missionId = yield* select(getCurrentMissionId);
  try {
    const file = yield* call(pickers.pickFile);
    if (!file) return;
    const type = file.type ?? contentTypeOf(file.path);
    yield* put(copyFileToAttachment({ ...file, uri: file.path, type }, missionId, payload.unsavedMissionId));
  } catch (failure) {
    yield* call(tellPickerFailure, failure);
    throw failure;
  }
}

const tellPickerFailure = (failure: unknown) =>
  (failure as { isUnreadable?: boolean }).isUnreadable
    ? tell('Unable to Access File', 'Could not read the selected file. Please try again.')
    : tell('Unable to Select File', 'Please check your permissions and try again.');

type Import = {
  uri: string;
  type: string;
  name?: string | null;
  /** The mission that was open before the file picker. A notification may have opened another one since. */
  missionId: MissionId | null;
  link: string | null;
};

function* importFile({ uri, type, name, missionId, link }: Import) {
  const unsavedId = generateUnsavedId();
  try {
    yield* call(keepFile, {
      uri,
      name: nameImport(name),
      description: link,
      contentType: type,
      purpose: null,
      requirementId: null,
      entityType: 'Mission',
      entityId: missionId,
      entityUnsavedId: unsavedId,
      unsavedId,
    } as const);
  } catch (failure) {
    yield* call(tell, 'Unable to Attach File', 'Could not copy the selected file. Please try again.');
    throw failure;
  }
}

export function* doCopyImageToAttachment({ payload }: ReturnType<typeof copyImageToAttachment>) {
  const { path, type, name, missionId, unsavedId } = payload;
  yield* call(importFile, { uri: path, type, name, missionId, link: unsavedId ?? null });
}

export function* doCopyFileToAttachment({ payload }: ReturnType<typeof copyFileToAttachment>) {
  const { file, missionId, unsavedMissionId } = payload;
  const { path, type, name } = file;
  const link = unsavedMissionId ?? missionId;
  yield* call(importFile, { uri: path, type, name, missionId, link: link === null ? null : String(link) });
}
