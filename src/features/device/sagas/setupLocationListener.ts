import { buffers, eventChannel } from 'redux-saga';
import { positionOptions } from '@/core/config';
import { position } from '@/platform/position';
import type { DevicePosition, PositionError } from '@/platform/position/types';
import { locationError, storeCurrentLocation } from '../actions';

const options = { ...positionOptions, timeout: 60000 };
const MOST_OFTEN = 5000;

type Item = ReturnType<typeof storeCurrentLocation> | ReturnType<typeof locationError>;

/** A channel with the device's positions and errors, as actions to dispatch. The caller has to close it. */
export const setupLocationListener = () =>
  eventChannel<Item>((emit) => {
    const found = ({ coords, timestamp }: DevicePosition) => emit(storeCurrentLocation(coords, timestamp));
    const failed = (error: PositionError) => emit(locationError(error));
    position.current(options).then(found, failed);
    return position.watch(found, failed, { ...options, interval: MOST_OFTEN, fastestInterval: MOST_OFTEN });
  }, buffers.expanding());
