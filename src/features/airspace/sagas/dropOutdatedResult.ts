import { put, select } from 'typed-redux-saga';
import { updateAirspaceCheckResult } from '../actions';
import { getIsAirspaceResultOutdated } from '../selectors';

/** A result outlasts a change of place or conditions only while the check that will replace it runs. */
export function* dropOutdatedResult() {
  if (yield* select(getIsAirspaceResultOutdated)) yield* put(updateAirspaceCheckResult());
}
