import { call, put, select } from 'typed-redux-saga';
import { deleteAttachmentPhoto } from '../actions';
import { getAttachmentByPath } from '../selectors';
import { tell } from './tell';

/** A file that is gone and cannot be fetched again: its record would wait for ever, and pass for a photo that was taken. */
export function* dropLostFile(path: string) {
  const record = yield* select(getAttachmentByPath, path);
  if (!record) return;
  yield* put(deleteAttachmentPhoto(path));
  yield* call(tell, 'File Missing', `"${record.name}" is no longer on this device. Please take or attach it again.`);
}
