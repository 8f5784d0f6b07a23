import { call, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { getDirtyMissions } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { startSyncMissionById } from './startSyncMissionById';

/** Drafts, ended instant missions and copies that wait for their backup go other ways. */
export function* doSyncDirtyMissions() {
  if (!(yield* select(getNetworkConnected))) return;
  const missions = (yield* select(getDirtyMissions)).filter(
    ({ status, forBackup }) => status !== MissionStatus.DRAFT && status !== MissionStatus.AWAITING_SYNC && !forBackup,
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
