import { call, put } from 'typed-redux-saga';
import { orientation } from '@/platform/orientation';
import type { Dimensions } from '@/platform/orientation/types';
import { updateDeviceDimensions } from '../actions';
import { follow } from './follow';

function* takeDimensions({ window, screen }: Dimensions) {
  yield* put(updateDeviceDimensions({ window, screen }));
}

export function* initDeviceDimensions() {
  yield* call(takeDimensions, orientation.dimensions());
}

export function* dimensionsChannel() {
  yield* call(follow<Dimensions>, orientation.watchDimensions, takeDimensions);
}
