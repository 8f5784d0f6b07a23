import { call, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { hasWaitingClaim } from '@/features/missions/rules/primaryDevice';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { startSyncMissionById } from './startSyncMissionById';

/**
 * Syncs all missions with unsent work. A waiting claim counts too, because the other device flies on until it hears of
 * it. So does a failed last sync, or that mark would stay for good.
 */
export function* doSyncDirtyMissions() {
  if (!(yield* select(getNetworkConnected))) return;
  const missions = (yield* select(getMissionResultList)).filter(
    (result) =>
      (result.dirty || result.syncStatus === 'failed' || hasWaitingClaim(result)) &&
      result.status !== MissionStatus.DRAFT &&
      !result.forBackup,
  );
  for (const { id } of missions) {
    if (!isServerId(id)) continue;
    const context = `SAGA:doSyncDirtyMissions - Mission ${id}`;
    try {
      const { success, accessDenied, error } = yield* call(startSyncMissionById, id);
      if (!success && !accessDenied) yield* call(logException, error, `${context} failed to sync`);
    } catch (failure) {
      yield* call(logException, failure, `${context} unexpected error`);
    }
  }
}
