import { call, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { hasWaitingClaim } from '@/features/missions/rules/primaryDevice';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { startSyncMissionById } from './startSyncMissionById';

/**
 * Also those with a claim alone to send: the device that had the role flies on until it hears of it. And those whose last sync
 * has failed with nothing to send, or that mark would stay for good. Drafts and copies that wait for their backup go other
 * ways.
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
