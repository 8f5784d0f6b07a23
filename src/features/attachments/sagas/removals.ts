import { difference } from 'es-toolkit';
import { call, fork, select, take } from 'typed-redux-saga';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isMissionDeletion, missionDeletions } from '@/features/missions/actions/deletions';
import { type deleteAttachmentPhoto, downloadFileFinished, storeAttachment } from '../actions';
import { getAttachmentList } from '../selectors';
import { removeQuietly } from '../service/attachmentFiles';

/** Saves the store before it deletes the files. If the app ends in between, no record may be left without its file. */
export function* removeFiles(paths: string[]) {
  yield* call(writeState);
  for (const path of paths) yield* call(removeQuietly, path);
}

export function* doDeleteAttachmentPhoto({ payload }: ReturnType<typeof deleteAttachmentPhoto>) {
  yield* call(removeFiles, [payload.uri]);
}

function* storedPaths() {
  return (yield* select(getAttachmentList)).flatMap(({ path }) => path ?? []);
}

/**
 * Deletes the files of deleted missions. Their records are gone before this saga hears of the deletion, so it notes
 * the paths whenever a file is added.
 */
export function* removeFilesOfDeletedMissions() {
  let before = yield* storedPaths();
  while (true) {
    const action = yield* take([storeAttachment, downloadFileFinished, ...missionDeletions].map(({ type }) => type));
    const after = yield* storedPaths();
    if (isMissionDeletion(action)) yield* fork(removeFiles, difference(before, after));
    before = after;
  }
}
