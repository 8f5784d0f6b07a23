import { difference } from 'es-toolkit';
import { call, fork, select, take } from 'typed-redux-saga';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { missionDeletions } from '@/features/missions/actions/deletions';
import { type deleteAttachmentPhoto, downloadFileFinished, removeSentAttachments, storeAttachment } from '../actions';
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

const removals: string[] = [removeSentAttachments, ...missionDeletions].map(({ type }) => type);

/**
 * Deletes the files of missions that are gone. Their records are removed before this saga hears of it, so it notes the
 * paths whenever a file is added.
 */
export function* removeFilesOfDeletedMissions() {
  let before = yield* storedPaths();
  while (true) {
    const { type } = yield* take([storeAttachment.type, downloadFileFinished.type, ...removals]);
    const after = yield* storedPaths();
    if (removals.includes(type)) yield* fork(removeFiles, difference(before, after));
    before = after;
  }
}
