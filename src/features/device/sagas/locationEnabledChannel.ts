import { call, put, select } from 'typed-redux-saga';
import { enableLocationServices } from '../actions';
import { getHasBeenLoadedFirstTime, getLocationActiveStatus } from '../selectors';
import { checkLocationPermissions } from '../service/locationPermissions';
import { doStartLocation } from './doStartLocation';

/** Reads the location permission at the start, as the user may have changed it while the app was closed. */
export function* locationEnabledChannel() {
  if (!(yield* select(getHasBeenLoadedFirstTime))) return;
  const permissions = yield* call(checkLocationPermissions);
  const isWanted = yield* select(getLocationActiveStatus);
  yield* put(enableLocationServices(permissions));
  if (isWanted) yield* call(doStartLocation);
}
