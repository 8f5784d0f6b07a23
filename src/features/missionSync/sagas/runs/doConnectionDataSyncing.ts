import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import {
  stopMissionListLoading,
  stopMissionResultsLoading,
  stopOfflineModeSyncingStatus,
} from '@/features/asyncState/actions';
import type { checkDeviceConnection } from '@/features/device/actions';
import { getAuthUser } from '@/features/login/selectors';
import { missionsUpdateFailed } from '@/features/missions/actions/list';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { syncUserNotifications } from '@/features/notifications/actions';
import { getIsAutoSync } from '@/features/settings/selectors';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { maybeBackupData } from '../backups/maybeBackupData';
import { startSyncAllMissions } from './startSyncAllMissions';
import { syncRunningMission } from './syncRunningMission';

function* syncOnceConnected() {
  if (!(yield* select(getAuthUser))) return;
  yield* call(maybeBackupData);
  yield* call((yield* select(getHasRunningMission)) ? syncRunningMission : startSyncAllMissions);
  yield* put(syncUserNotifications());
}

export function* doConnectionDataSyncing({ payload: { connection } }: ReturnType<typeof checkDeviceConnection>) {
  if (!(yield* select(getIsAutoSync)) && !(yield* select(getPullRefreshStatus))) return;
  try {
    if (connection) yield* call(syncOnceConnected);
    else yield* put(stopOfflineModeSyncingStatus());
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doConnectionDataSyncing');
    yield* put(stopOfflineModeSyncingStatus());
    yield* put(missionsUpdateFailed());
    yield* put(stopMissionResultsLoading());
    yield* put(stopMissionListLoading());
    yield* call(handleErrorCode, failure);
  }
}
