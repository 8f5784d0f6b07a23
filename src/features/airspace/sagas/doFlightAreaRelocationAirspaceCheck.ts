import { put, select } from 'typed-redux-saga';
import {
  type flightAreaRelocationAirspaceCheck,
  refreshAirspaceCheckQuery,
  updateAirspaceCheckSettingRadius,
} from '../actions';
import { getAirspaceQueryFeatures } from '../selectors';

export function* doFlightAreaRelocationAirspaceCheck({
  payload,
}: ReturnType<typeof flightAreaRelocationAirspaceCheck>) {
  yield* put(updateAirspaceCheckSettingRadius(payload.radius ?? null, payload.queryFeatures));
  yield* put(refreshAirspaceCheckQuery(yield* select(getAirspaceQueryFeatures)));
}
