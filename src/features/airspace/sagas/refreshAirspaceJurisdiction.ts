import { call, delay, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { logException } from '@/core/logging';
import { locationFeaturesToPolygons } from '@/features/map/rules/mapFeatures';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import {
  missionPlanningFetchJurisdiction,
  updateDraftJurisdiction,
  updateTimezone,
} from '@/features/planMission/actions/draft';
import { updateSyncingInMissionPlanning } from '@/features/planMission/actions/saving';
import {
  getCurrentPlanningDetails,
  getNewMissionLocation,
  getPlanningMissionWorkflowVersionId,
} from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import {
  updateAirspaceCheckSettingMaxHeight,
  updateAirspaceCheckSettingRadius,
  updateAirspaceFeatures,
  updateAirspaceJurisdiction,
} from '../actions';
import { JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION } from '../rules/rulesets';
import {
  getAirspaceCheckExternalParams,
  getAirspaceCheckJurisdiction,
  getAirspaceJurisdiction,
  getPlannedHeightInFeet,
  getPlannedRadius,
} from '../selectors';
import { renewCheckerToken, setCheckerUrl } from './check/checkerAccess';
import { dropOutdatedResult } from './dropOutdatedResult';

const LOOK_UP_TIME = 400;
const SETTLING_TIME = 200;

/** Whether the draft may need an automated authorisation, but the checker that gives it is not known yet. */
const getLacksChecker = (state: RootState, ownJurisdiction?: string) => {
  const versionId = getPlanningMissionWorkflowVersionId(state);
  const workflow = getCurrentPlanningDetails(state)?.missionWorkflows?.find(({ id }) => id === versionId);
  const planned =
    workflow?.delegatedAuthority?.authorityType?.jurisdiction?.identifier ?? getAirspaceCheckJurisdiction(state);
  return (
    [planned, ownJurisdiction].some((code) => code && JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION[code]) &&
    !getAirspaceCheckExternalParams(state).url &&
    !getAirspaceJurisdiction(state)
  );
};

function* refresh(missionId: MissionId) {
  const location = (yield* select(getMissionById, missionId))?.location;
  const own = location?.airspaceJurisdiction;
  const lacksChecker = yield* select(getLacksChecker, own?.identifier);
  const features = location?.features?.length ? locationFeaturesToPolygons(location.features) : undefined;
  const height = yield* select(getPlannedHeightInFeet);

  if (features) yield* put(updateAirspaceFeatures(features));
  if (height !== undefined) yield* put(updateAirspaceCheckSettingMaxHeight(height));
  yield* put(updateAirspaceCheckSettingRadius(yield* select(getPlannedRadius)));
  yield* call(dropOutdatedResult);
  if (location?.timeZone) yield* put(updateTimezone(location.timeZone));

  if (own) {
    yield* put(updateDraftJurisdiction(own.identifier));
    yield* put(updateAirspaceJurisdiction(own));
    if (lacksChecker && own.airspaceCheckerUrl && typeof missionId === 'number')
      yield* call(renewCheckerToken, missionId, yield* call(getRequestHeaders));
    if (lacksChecker || !own.airspaceCheckerUrl) yield* setCheckerUrl(own.airspaceCheckerUrl);
  } else if (lacksChecker) {
    const saved = (yield* select(getMissionResultById, missionId))?.draftLocation?.featureCollection;
    const open = (yield* select(getNewMissionLocation)).featureCollection;
    yield* put(missionPlanningFetchJurisdiction(features ?? saved ?? open ?? []));
    yield* delay(LOOK_UP_TIME);
  }
  yield* delay(SETTLING_TIME);
}

/** Loads a stored draft's place, height and jurisdiction into the airspace state before its form opens. */
export function* refreshAirspaceJurisdiction(missionId: MissionId) {
  try {
    yield* put(updateSyncingInMissionPlanning(true));
    yield* call(withLogoutRace(refresh), missionId);
  } catch (failure) {
    yield* call(logException, failure, 'refreshAirspaceJurisdiction');
  } finally {
    yield* put(updateSyncingInMissionPlanning(false));
  }
}
