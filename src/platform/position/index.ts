import * as Location from 'expo-location';
import { failure } from '../failure';
import { source } from './source';
import { thinned } from './thinned';
import { defineTrackTask, endLeftTrack, startTrack } from './track';
import type { DevicePosition, Position, PositionError, PositionOptions } from './types';

const PERMISSION_DENIED = 1;
const UNAVAILABLE = 2;
const TIMEOUT = 3;

const accuracyOf = ({ enableHighAccuracy }: PositionOptions) =>
  enableHighAccuracy ? Location.Accuracy.Highest : Location.Accuracy.Balanced;

const toError = async (cause: unknown): Promise<PositionError> => {
  const { granted } = await Location.getForegroundPermissionsAsync();
  const message = cause instanceof Error ? cause.message : String(cause);
  return failure(message, { code: granted ? UNAVAILABLE : PERMISSION_DENIED });
};

const ask = async (options: PositionOptions): Promise<DevicePosition> => {
  try {
    const cached = await source.getLastKnownPositionAsync({
      maxAge: options.maximumAge ?? 0,
      requiredAccuracy: options.enableHighAccuracy ? 100 : undefined,
    });
    return cached ?? (await source.getCurrentPositionAsync({ accuracy: accuracyOf(options) }));
  } catch (error) {
    throw await toError(error);
  }
};

const watch: Position['watch'] = (onPosition, onError, options = {}) => {
  const filter = thinned(options, onPosition);
  let isOver = false;
  const fail = (cause: unknown) => toError(cause).then((error) => isOver || onError(error));
  const watching = source
    .watchPositionAsync(
      { accuracy: accuracyOf(options), distanceInterval: options.distanceFilter, timeInterval: options.interval },
      (found) => isOver || filter.take(found),
      fail,
    )
    .catch((error) => {
      fail(error);
    });
  return () => {
    isOver = true;
    filter.stop();
    watching.then((subscription) => subscription?.remove());
  };
};

export const position = {
  current: (options = {}) =>
    new Promise((resolve, reject) => {
      const { timeout } = options;
      const late = () => reject(failure('Location request timed out', { code: TIMEOUT }));
      const timer = timeout === undefined ? undefined : setTimeout(late, timeout);
      ask(options)
        .then(resolve, reject)
        .finally(() => clearTimeout(timer));
    }),

  watch,

  track: (onPosition, onError, options) => {
    let isOver = false;
    let endWatch = () => {};
    const fail = (cause: unknown) => toError(cause).then((error) => isOver || onError(error));
    const { isRunning, stop } = startTrack(accuracyOf(options), options, { take: onPosition, fail });
    isRunning.then((is) => {
      if (!is && !isOver) endWatch = watch(onPosition, onError, options);
    });
    return () => {
      isOver = true;
      stop();
      endWatch();
    };
  },
  endLeftTrack,
  prepareTrack: defineTrackTask,
} satisfies Position;
