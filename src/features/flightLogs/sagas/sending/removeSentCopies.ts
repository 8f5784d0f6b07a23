import { call, select } from 'typed-redux-saga';
import { getBaseDirectory } from '@/features/attachments/rules/baseDirectory';
import { removeFiles } from '@/features/attachments/sagas/removals';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { files } from '@/platform/files';
import { fileNameWithExtension } from '../../rules/logFiles';
import { getFlightLogList } from '../../selectors';
import { UNCOMPLETED } from '../../types';

const listCopies = () => files.list(getBaseDirectory()).catch(() => []);

/**
 * Deletes the app's copies of all logs that the server has, not only of those just sent: the app may have ended before
 * it deleted the others. A log that is not completed is left out, as it may be getting its copy right now.
 */
export function* removeSentCopies() {
  const held = new Set<string>(yield* call(listCopies));
  const paths = (yield* select(getFlightLogList))
    .filter(({ status, description }) => status === StoredAttachmentStatus.SYNCED && description !== UNCOMPLETED)
    .map(({ path }) => path)
    .filter((path) => held.has(fileNameWithExtension(path)));
  if (paths.length > 0) yield* call(removeFiles, paths);
}
