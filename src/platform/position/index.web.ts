import { failure } from '../failure';
import { offerToTests } from '../testDevice';
import { thinned } from './thinned';
import type { DevicePosition, Position, PositionError } from './types';

type Answer = { found: DevicePosition } | { error: PositionError };
type Listener = (answer: Answer) => void;

const listeners = new Set<Listener>();
/** The position or error that a test has set. It replaces the browser's own. */
let given: Answer | undefined;

// Copies the fields one by one, because the browser's own records lose them when they are copied or stored.
const toPosition = ({ coords, timestamp }: GeolocationPosition): DevicePosition => {
  const { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading, speed } = coords;
  return { coords: { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading, speed }, timestamp };
};

const toError = ({ message, code }: { message: string; code: number }): PositionError => failure(message, { code });

const none = () => toError({ message: 'This browser has no position', code: 2 });

const watch: Position['watch'] = (onPosition, onError, options = {}) => {
  const filter = thinned(options, onPosition);
  const listener: Listener = (answer) => ('found' in answer ? filter.take(answer.found) : onError(answer.error));
  listeners.add(listener);
  const id = navigator.geolocation?.watchPosition(
    (found) => given || filter.take(toPosition(found)),
    (error) => given || onError(toError(error)),
    options,
  );
  if (given) queueMicrotask(() => given && listeners.has(listener) && listener(given));
  return () => {
    listeners.delete(listener);
    filter.stop();
    if (id !== undefined) navigator.geolocation.clearWatch(id);
  };
};

export const position = {
  current: (options) =>
    new Promise((resolve, reject) => {
      if (given) return 'found' in given ? resolve(given.found) : reject(given.error);
      if (!navigator.geolocation) return reject(none());
      navigator.geolocation.getCurrentPosition(
        (found) => resolve(toPosition(found)),
        (error) => reject(toError(error)),
        options,
      );
    }),

  watch,

  // The same as `watch`, since a closed page gets no positions.
  track: watch,
  endLeftTrack: async () => {},
  prepareTrack: () => {},
} satisfies Position;

const feed = (answer: Answer) => {
  given = answer;
  for (const listener of listeners) listener(answer);
};

offerToTests('position', {
  set: (coords) => {
    if (!coords) {
      given = undefined;
      return;
    }
    const unknown = { accuracy: 5, altitude: null, altitudeAccuracy: null, heading: null, speed: null };
    feed({ found: { coords: { ...unknown, ...coords }, timestamp: Date.now() } });
  },
  fail: (code, message = 'No position') => feed({ error: toError({ code, message }) }),
});
