import dayjs from 'dayjs';
import { call, delay, put, select } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { heightFromFeet } from '@/core/orgUnits';
import { startAirspaceLoadingMissionData } from '@/features/asyncState/actions';
import { getReverseGeocodingName } from '@/features/map/service/reverseGeocoding';
import type { Coordinate } from '@/features/map/types';
import { selectMission } from '@/features/missions/actions/list';
import { getSelectedOrg, getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { updateSyncingInMissionPlanning } from '@/features/planMission/actions/saving';
import { getCurrentRoute, reset } from '@/navigation/service/navigation';
import { callServer } from '@/store/sagas/callServer';
import { loadNewMissionDataFromAirspaceCheck, updateAirspaceErrorMessage } from '../actions';
import { findPoint } from '../rules/check';
import {
  getAirspaceCheckParameters,
  getAirspaceJurisdiction,
  getAirspaceQueryFeatures,
  getCheckpointTimeZone,
} from '../selectors';
import { setCheckerUrl } from './check/checkerAccess';

const HANDOVER_TIME = 1000;

const routes = ['home', 'planMission'].map((name) => ({ name, params: { isFromAirspaceCheck: true } }));
const PLANNING_STATE = { index: 0, routes: [{ name: 'mainStack', state: { index: 1, routes } }] };

function* setupDefaultMissionName(coordinate: Coordinate) {
  try {
    const place = yield* callServer(() => getReverseGeocodingName(coordinate), { limit: PATIENCE });
    if (place) return `Mission ${place}`;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:setupDefaultMissionName');
  }
  return 'Airspace Check Mission';
}

/** Starts a new plan with the place and the conditions of the check. */
export function* doApplyAirspaceCheckDataToMissionPlanning() {
  yield* put(startAirspaceLoadingMissionData());
  const parameters = yield* select(getAirspaceCheckParameters);
  const timezone = yield* select(getCheckpointTimeZone);
  const features = yield* select(getAirspaceQueryFeatures);
  const [longitude, latitude] = findPoint(features)?.geometry.coordinates ?? [];
  if (!parameters || !timezone || longitude === undefined || latitude === undefined)
    throw new AerowyndError('airspace check parameters error');
  const seconds = dayjs.utc(parameters.endTime).diff(dayjs.utc(parameters.startTime), 'second');
  const centre = { longitude, latitude };

  const pressedOn = getCurrentRoute()?.key;
  const name = yield* setupDefaultMissionName(centre);
  // Stop if the user has left the screen meanwhile. The key also tells it from a new screen of the same name.
  if (getCurrentRoute()?.key !== pressedOn) return;
  yield* put(selectMission(null));
  const orgId = yield* select(getSelectedOrg);
  if (typeof orgId !== 'number') throw new AerowyndError('No organisation is selected');
  const unit = (yield* select(getSelectedOrgUnitsPreferences))?.heightUnit;
  // A check has its height in feet, a draft in the organisation's unit.
  const planned = {
    ...parameters,
    maximumHeight: parameters.maximumHeight && heightFromFeet(parameters.maximumHeight, unit),
  };

  yield* put(updateAirspaceErrorMessage(null));
  yield* put(updateSyncingInMissionPlanning(false));
  yield* setCheckerUrl((yield* select(getAirspaceJurisdiction))?.airspaceCheckerUrl);
  yield* put(loadNewMissionDataFromAirspaceCheck(planned, name, timezone, seconds, features, centre, orgId));
  yield* delay(HANDOVER_TIME);
  yield* call(reset, PLANNING_STATE);
}
