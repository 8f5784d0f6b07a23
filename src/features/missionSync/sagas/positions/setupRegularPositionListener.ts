import { buffers, eventChannel } from 'redux-saga';
import { positionOptions } from '@/core/config';
import { locationError } from '@/features/device/actions';
import type { SortieUserTimePlace } from '@/features/missions/types';
import { position } from '@/platform/position';
import { getSortieMetaData } from '../../rules/getSortieMetaData';

const INTERVAL = 30000;
const notice = { title: 'Flight in progress', body: 'Your location is recorded until the flight ends.' };
const options = { ...positionOptions, interval: INTERVAL, fastestInterval: INTERVAL, notice };

/**
 * Opens a channel with the device's positions, or the errors in finding them. Closing the channel ends the recording.
 */
export const setupRegularPositionListener = () =>
  eventChannel<SortieUserTimePlace | ReturnType<typeof locationError>>(
    (emit) =>
      position.track(
        (found) => emit(getSortieMetaData(found)),
        (error) => emit(locationError(error)),
        options,
      ),
    buffers.expanding(),
  );
