import { call, cancel, delay, fork, put, select } from 'typed-redux-saga';
import { postAirspaceCheck } from '@/api/airspace';
import { PATIENCE } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { updateCheckpointTimezone } from '@/features/airspace/actions';
import { getAirspaceCheckMessage } from '@/features/airspace/rules/texts';
import { type AirspaceCheckResult, AirspaceCheckSupport } from '@/features/airspace/types';
import {
  startInstantMissionAirspaceCheckLoading,
  stopInstantMissionAirspaceCheckLoading,
} from '@/features/asyncState/actions';
import { getMapStyleJurisdictions } from '@/features/map/selectors/mapStyle';
import type { LngLat } from '@/features/map/types';
import { toTheSecond } from '@/features/missions/rules/instants';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { updateTimezone } from '@/features/planMission/actions/draft';
import { getScreenIsInAirspace, getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { callPlatform } from '@/store/sagas/callPlatform';
import { instantMissionUpdateAirspaceCheckResult, updateInstantMissionAirspaceMessage } from '../../actions';
import { isCheckedAt, isOutside, toCheckParameters, toCheckSettings } from '../../rules/instantCheck';
import { hasSunTimes } from '../../rules/timeOfDay';
import { getInstantMissionAirspaceCheckParameters, getInstantMissionWorkflow } from '../../selectors';
import type { InstantAirspaceCheckParameters } from '../../types';

type Parameters = InstantAirspaceCheckParameters;

const getQuestion = (state: RootState) =>
  JSON.stringify([getSelectedOrg(state), toCheckSettings(getInstantMissionAirspaceCheckParameters(state))]);

const toEndTime = ({ startTime, duration }: Parameters) => toTheSecond(Date.parse(startTime) + duration * 1000);

function* queryAirspaceChecker(parameters: Parameters, jurisdiction: string, ruleset: string, isBackground: boolean) {
  const command = {
    startTime: parameters.startTime,
    endTime: toEndTime(parameters),
    location: parameters.flightArea,
    maximumHeight: parameters.maximumHeight,
    jurisdiction,
    ruleset,
    rpaList: [],
    nearestFeatureSearch: false,
    nearestFeatureSearchRadiusMeters: 0,
  };
  const result = yield* callPlatform((headers) => postAirspaceCheck(command, headers, isBackground));
  if (!result) throw new AerowyndError('The airspace checker sent no result');
  return result;
}

function* storeResult(result: AirspaceCheckResult, parameters: Parameters) {
  const { timeZone } = result;
  const sunsetAndRise = hasSunTimes(result.sunsetAndRise) ? result.sunsetAndRise : parameters.sunsetAndRise;
  const checked = { ...parameters, endTime: toEndTime(parameters), sunsetAndRise };
  yield* put(instantMissionUpdateAirspaceCheckResult(result, 'SUCCESS', checked));
  // A map or a plan that is open above this screen may show another place, so its time zone stays.
  if (!timeZone || (yield* select(getScreenIsInAirspace)) || (yield* select(getScreenIsInPlanning))) return;
  yield* put(updateCheckpointTimezone(timeZone));
  yield* put(updateTimezone(timeZone));
}

/**
 * Stores a failed check if the checker does not answer in time, so that the crew can start. Not needed if this place
 * has been checked before.
 */
function* stopWaiting(centre: LngLat, parameters: Parameters, asked: string) {
  yield* delay(PATIENCE);
  const isKnown = isCheckedAt(centre, yield* select(getInstantMissionAirspaceCheckParameters));
  if (!isKnown && asked === (yield* select(getQuestion)))
    yield* put(instantMissionUpdateAirspaceCheckResult(null, 'FAILED', parameters));
}

/**
 * Checks the airspace around `centre`. Returns false if the height, radius or organisation has changed meanwhile.
 * Nothing is stored then, because the parameters of this check would overwrite the new settings.
 */
export function* tryInstantMissionAirspaceCheck(centre: LngLat, isBackground: boolean) {
  const asked = yield* select(getQuestion);
  const parameters = toCheckParameters(centre, yield* select(getInstantMissionAirspaceCheckParameters));
  const { jurisdiction, ruleset } = (yield* select(getInstantMissionWorkflow))?.delegatedAuthority?.authorityType ?? {};
  const [jurisdictionName, rulesetName] = [jurisdiction?.name ?? '', ruleset?.name ?? ''];
  const isSupported = jurisdiction?.airspaceCheckSupport === AirspaceCheckSupport.AIRSPACE_CHECK;
  if (!isSupported || !jurisdiction.identifier || !ruleset?.identifier) {
    const message = getAirspaceCheckMessage({ jurisdictionName, rulesetName, notSupported: true });
    yield* put(updateInstantMissionAirspaceMessage(message ?? null));
    yield* put(instantMissionUpdateAirspaceCheckResult(null, 'UNAVAILABLE', parameters));
    return true;
  }

  const patience = yield* fork(stopWaiting, centre, parameters, asked);
  try {
    yield* put(startInstantMissionAirspaceCheckLoading());
    yield* put(updateInstantMissionAirspaceMessage(null));
    const known = (yield* select(getMapStyleJurisdictions))?.find(({ id }) => id === jurisdiction.id);
    if (isOutside(centre, known?.boundary)) {
      const message = `You are operating outside the Instant Mission jurisdiction of ${jurisdictionName} for ruleset ${rulesetName}`;
      yield* put(updateInstantMissionAirspaceMessage(message));
      yield* put(instantMissionUpdateAirspaceCheckResult(null, 'OUTSIDE_JURISDICTION', parameters));
      return true;
    }
    const result = yield* queryAirspaceChecker(parameters, jurisdiction.identifier, ruleset.identifier, isBackground);
    if (asked !== (yield* select(getQuestion))) return false;
    yield* call(storeResult, result, parameters);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:tryInstantMissionAirspaceCheck');
    if (asked !== (yield* select(getQuestion))) return false;
    yield* put(instantMissionUpdateAirspaceCheckResult(null, 'FAILED', parameters));
  } finally {
    yield* cancel(patience);
    yield* put(stopInstantMissionAirspaceCheckLoading());
  }
  return true;
}
