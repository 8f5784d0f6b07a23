import { put, select } from 'typed-redux-saga';
import { updateAirspaceCheckResult } from '../actions';
import { getIsAirspaceResultOutdated } from '../selectors';

/** Removes the result if the place or the conditions have changed since the check. */
export function* dropOutdatedResult() {
  if (yield* select(getIsAirspaceResultOutdated)) yield* put(updateAirspaceCheckResult());
}
