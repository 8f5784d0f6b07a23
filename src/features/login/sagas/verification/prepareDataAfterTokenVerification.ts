import { put, select } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { checkDeviceConnection } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { isInstantLaunchSyncDone, isLaunchSyncDone } from '@/features/missionSync/rules/launchSync';
import { refreshMissionList, refreshMissions } from '@/features/missions/actions/list';
import { getIsForInstantMission, getPullRefreshStatus } from '@/features/missions/selectors/list';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import { getPlanningOrgId } from '@/features/planMission/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import {
  getHasRunningMission,
  getIfInHomeScreen,
  getIfInMissionListScreen,
  getPlanMissionIsFromAirspaceCheck,
  getScreenIsInPlanning,
} from '@/navigation/service/routeSelectors';
import { getPostLoginFlag } from '../../selectors';

/** Requests the data that the current screen needs. */
export function* prepareDataAfterTokenVerification() {
  if (yield* select(getHasRunningMission)) {
    yield* put(checkDeviceConnection(yield* select(getNetworkConnected)));
    return;
  }
  if (yield* select(getPlanMissionIsFromAirspaceCheck)) return;

  const maySync =
    (yield* select(getIsAutoSync)) || (yield* select(getPullRefreshStatus)) || (yield* select(getPostLoginFlag));
  if (!maySync) return;

  const isAtHome = yield* select(getIfInHomeScreen);
  const { scopeSyncToPlanning } = planningSyncFlags;
  if (scopeSyncToPlanning) {
    const isInstant = isAtHome && (yield* select(getIsForInstantMission));
    const organisationId = yield* select(getPlanningOrgId);
    if ((isInstant || (yield* select(getScreenIsInPlanning))) && organisationId) {
      const isDone = isLaunchSyncDone() || (isInstant && isInstantLaunchSyncDone());
      yield* put(isDone ? refreshMissionList(true) : syncCurrentOrg(organisationId, 'launchInPlanning'));
      return;
    }
  }
  if (!isAtHome && !(yield* select(getIfInMissionListScreen))) return;
  yield* put(scopeSyncToPlanning && isLaunchSyncDone() ? refreshMissionList(true) : refreshMissions());
}
