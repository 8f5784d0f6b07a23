import { put, select } from 'typed-redux-saga';
import { type saveInputTextBuffer, storeFlightNoteBuffer, updateInputTextBuffer } from '../actions';
import { getInputTextBuffer } from '../selectors';

export function* doSaveInputTextBuffer({ payload }: ReturnType<typeof saveInputTextBuffer>) {
  const text = yield* select(getInputTextBuffer);
  if (payload.key === 'flightNote') yield* put(storeFlightNoteBuffer(text));
  yield* put(updateInputTextBuffer(''));
}
