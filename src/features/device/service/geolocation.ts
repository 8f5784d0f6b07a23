import { app } from '@/core/app';
import { positionOptions } from '@/core/config';
import { GPS_DEBUGGER } from '@/core/constants/switches';
import { isValidCoordinate } from '@/core/general';
import { sessionPart } from '@/core/session';
import { position } from '@/platform/position';
import type { DevicePosition, PositionError, PositionOptions } from '@/platform/position/types';
import { storeCurrentLocationFromOtherSource } from '../actions';
import type { GeolocationState } from '../types';

const PERMISSION_DENIED = 1;
const MOST_RETRIES = 3;

const QUICK = { enableHighAccuracy: true, timeout: 15000, maximumAge: 30000, distanceFilter: 5 };
const WATCH = { enableHighAccuracy: true, distanceFilter: 5, interval: 10000, fastestInterval: 10000 };

/** The last position that any screen has received. */
const shared = sessionPart((): { last?: DevicePosition } => ({}));

const foundState = (found: DevicePosition, backgroundGpsEnabled = false): GeolocationState => {
  const { coords } = found;
  const place = isValidCoordinate(coords)
    ? { hasValidLocation: true, coordinate: [coords.longitude, coords.latitude] as [number, number] }
    : { hasValidLocation: false };
  return { error: '', position: found, gpsEnabled: true, backgroundGpsEnabled, ...place };
};

const emptyState = (error: string, gpsEnabled: boolean, backgroundGpsEnabled = false): GeolocationState => ({
  error,
  gpsEnabled,
  backgroundGpsEnabled,
  hasValidLocation: false,
});

const diagnosticsOf = (error: PositionError) =>
  GPS_DEBUGGER ? { diagnostics: { errorCode: error.code, rawError: JSON.stringify(error) } } : undefined;

/** Asks for the position once. Fails with a `GeolocationState` if there is none. */
export const getLocationPromise = (): Promise<GeolocationState> =>
  position.current(positionOptions).then(
    (found) => foundState(found),
    (error: PositionError) => {
      throw { ...emptyState(error.message, error.code !== PERMISSION_DENIED), ...diagnosticsOf(error) };
    },
  );

const tellStore = (found: DevicePosition | null) => app.dispatch(storeCurrentLocationFromOtherSource(found));

/** Creates the position service for one screen. The position is kept up to date while the service is armed. */
export const createGeolocationService = (isAllowed: boolean, options: PositionOptions = {}) => {
  let last = shared().last;
  let state = last ? foundState(last) : emptyState('', isAllowed);
  let failures = 0;
  let isBackgroundAllowed = false;
  const listeners = new Set<() => void>();

  const setState = (next: GeolocationState) => {
    state = next;
    for (const listener of listeners) listener();
  };
  const hasAnything = () => state.gpsEnabled || state.hasValidLocation;
  /** Stores an error. The rest of the state changes only if that is news for the screen. */
  const fail = (error: PositionError, next: GeolocationState, isNews: boolean) => {
    const diagnostics = diagnosticsOf(error);
    if (isNews || diagnostics) setState({ ...(isNews ? next : state), ...diagnostics });
  };
  const failing = (error: PositionError, isBackground = isBackgroundAllowed) =>
    fail(error, emptyState(error.message, true, isBackground), state.hasValidLocation || !state.gpsEnabled);
  const denied = (error: PositionError) => fail(error, emptyState(error.message, false), hasAnything());

  const take = (found: DevicePosition, isBackground: boolean, isOld = false) => {
    const { latitude, longitude } = found.coords;
    const isValid = isValidCoordinate(found.coords);
    const hasMoved = !last || last.coords.latitude !== latitude || last.coords.longitude !== longitude;
    if (isValid) {
      last = found;
      shared().last = found;
    }
    if (!state.gpsEnabled || state.hasValidLocation !== isValid || hasMoved || !state.position || state.isOld)
      setState({ ...foundState(found, isBackground), isOld });
    if (hasMoved) tellStore(found);
  };
  /** A new watch may first report an old position again, so `isOld` stays as it is. */
  const takeWatched = (found: DevicePosition) => {
    failures = 0;
    take(found, isBackgroundAllowed, state.isOld);
  };

  const retry = () => position.current(QUICK).then(takeWatched, () => tellStore(null));

  const onWatchError = (error: PositionError) => {
    if (error.code === PERMISSION_DENIED) {
      denied(error);
      tellStore(null);
      return;
    }
    if (!last) failing(error);
    if (failures < MOST_RETRIES) {
      failures += 1;
      retry();
      return;
    }
    if (last) {
      last = undefined;
      failing(error);
    }
    failures = 0;
    tellStore(null);
  };

  return {
    getState: () => state,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },

    /** Marks the position as old after the app was in the background, as the device may have moved. */
    outdate: () => {
      if (state.hasValidLocation) setState({ ...state, isOld: true });
    },

    /** Asks once for a position that is available quickly. */
    locate: () =>
      position.current(QUICK).then(
        (found) => take(found, false),
        (error: PositionError) => {
          if (last) return;
          if (error.code === PERMISSION_DENIED) denied(error);
          else if (state.hasValidLocation) failing(error, false);
          else fail(error, state, false);
          tellStore(null);
        },
      ),

    /** Watches the position if that is allowed. Returns a function that ends the watch. */
    arm: (isNowAllowed: boolean, isBackgroundNowAllowed: boolean) => {
      if (!isNowAllowed) {
        if (hasAnything()) setState(emptyState('No Permission', false));
        tellStore(null);
        return () => {};
      }
      isBackgroundAllowed = isBackgroundNowAllowed;
      if (!state.hasValidLocation && (!state.gpsEnabled || state.error))
        setState(emptyState('', true, isBackgroundAllowed));
      failures = 0;
      return position.watch(takeWatched, onWatchError, { ...WATCH, ...options });
    },
  };
};
