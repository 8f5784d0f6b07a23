import { call, delay, put, select } from 'typed-redux-saga';
import { normalizeError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import {
  stopMissionListLoading,
  stopMissionResultsLoading,
  stopMissionResultsMissingMissionCheckLoading,
} from '@/features/asyncState/actions';
import { missionsUpdateFailed, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { getFilterInProgressFromCurrentOrg } from '@/features/missions/selectors/inProgress';
import { getMissionList } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus, MissionType } from '@/features/missions/types';
import { fetchAllUserNotifications } from '@/features/notifications/actions';
import { wipeAllNotifications } from '@/features/notifications/sagas/wipeAllNotifications';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { getScreenIsInAirspace } from '@/navigation/service/routeSelectors';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { doRefreshMissionsCore } from './doRefreshMissionsCore';

/** The number of attempts, including the first one. */
export const REFRESH_MAX_RETRIES = 3;
const FIRST_WAIT = 1000;
/** Milliseconds in which the app chooses the home screen again. */
const ROUTE_DELAY = 400;

const isRefused = (failure: unknown) => [401, 403].includes(normalizeError(failure).status ?? 0);

function* tryToRefresh() {
  for (let attempt = 1; ; attempt++) {
    try {
      yield* call(doRefreshMissionsCore);
      return;
    } catch (failure) {
      yield* call(logMessage, failure, Severity.Warning);
      if (isRefused(failure) || attempt === REFRESH_MAX_RETRIES) {
        yield* put(missionsUpdateFailed());
        yield* call(handleErrorCode, failure);
        return;
      }
      yield* delay(FIRST_WAIT * 2 ** (attempt - 1));
    }
  }
}

function* isAnyMissionFlying() {
  const missions = [...(yield* select(getMissionResultList)), ...(yield* select(getMissionList))];
  return missions.some(({ status }) => status === MissionStatus.FLYING);
}

/** Whether another device runs an instant mission, which has a home screen of its own. */
function* isInstantMissionElsewhere() {
  if (yield* select(getInstantMissionResult)) return false;
  const [inProgress] = yield* select(getFilterInProgressFromCurrentOrg);
  return inProgress?.mission.type === MissionType.INSTANT_MISSION && (yield* select(getScreenIsInAirspace));
}

/** Fetches the mission list and sends what waits on the device. In any case the loading flags are removed. */
export function* doRefreshMissions() {
  yield* call(tryToRefresh);
  yield* put(stopMissionListLoading());
  yield* put(stopMissionResultsLoading());
  yield* put(updatePullRefreshStatus(false));
  yield* put(stopMissionResultsMissingMissionCheckLoading());
  if (!(yield* call(isAnyMissionFlying))) yield* call(() => wipeAllNotifications());
  yield* put(fetchAllUserNotifications());
  if (yield* call(isInstantMissionElsewhere)) {
    yield* put(setRouteBasedOnPermissions());
    yield* delay(ROUTE_DELAY);
  }
}
