import { buffers, eventChannel } from 'redux-saga';
import { positionOptions } from '../../../core/config';
import { position } from '../../../platform/position';
import { locationError } from '../../device/actions';
import type { SortieUserTimePlace } from '../../missions/types';
import { getSortieMetaData } from '../rules/getSortieMetaData';

const INTERVAL = 30000;
const options = { ...positionOptions, interval: INTERVAL, fastestInterval: INTERVAL };

/** The device's positions as samples, and its failures to find one. Closing the channel ends the watch. */
export const setupRegularPositionListener = () =>
  eventChannel<SortieUserTimePlace | ReturnType<typeof locationError>>(
    (emit) =>
      position.watch(
        (found) => emit(getSortieMetaData(found)),
        (error) => emit(locationError(error)),
        options,
      ),
    buffers.expanding(),
  );
