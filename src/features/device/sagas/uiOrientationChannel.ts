import { call, put, select } from 'typed-redux-saga';
import { orientation } from '@/platform/orientation';
import type { OrientationName } from '@/platform/orientation/types';
import { updateOrientation } from '../actions';
import { getOrientation } from '../selectors';
import { follow } from './follow';

function* takeOrientation(name: OrientationName) {
  const known = yield* select(getOrientation);
  if (name !== known && name !== 'UNKNOWN') yield* put(updateOrientation(name));
}

export function* uiOrientationChannel() {
  yield* call(follow<OrientationName>, orientation.watch, takeOrientation);
}
