import { call, put, select } from 'typed-redux-saga';
import { deleteAttachmentPhoto } from '../actions';
import { getAttachmentByPath } from '../selectors';
import { tell } from './tell';

/**
 * Removes the record of a file that is missing and cannot be downloaded. It would wait to be sent for ever, and count
 * as a photo that has been taken.
 */
export function* dropLostFile(path: string) {
  const record = yield* select(getAttachmentByPath, path);
  if (!record) return;
  yield* put(deleteAttachmentPhoto(path));
  yield* call(tell, 'File Missing', `"${record.name}" is no longer on this device. Please take or attach it again.`);
}
