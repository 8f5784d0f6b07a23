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

/** Attempts, the first one included. */
export const REFRESH_MAX_RETRIES = 3;
const FIRST_WAIT = 1000;
/** For the home route to be chosen anew. */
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

/** An instant mission that another device runs has a home of its own. */
function* isInstantMissionElsewhere() {
  if (yield* select(getInstantMissionResult)) return false;
  const [inProgress] = yield* select(getFilterInProgressFromCurrentOrg);
  return inProgress?.mission.type === MissionType.INSTANT_MISSION && (yield* select(getScreenIsInAirspace));
}

/** Brings the mission list up to date and sends what the device has; the flags that screens wait for end in any case. */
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
