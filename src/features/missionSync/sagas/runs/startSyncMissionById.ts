import { all, call, put, select } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { logException } from '@/core/logging';
import { startPendingUploads } from '@/features/attachments/sagas/startPendingUploads';
import { doUploadPendingInFieldMaintenance } from '@/features/maintenance/sagas/doUploadPendingInFieldMaintenance';
import { postMissionData, updateMissionSyncStatus } from '@/features/missions/actions/sync';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { getRefusal } from '../../rules/refusals';
import type { MissionSyncOutcome } from '../../types';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Syncs a mission without changing its sync status, and returns the server's copy. The caller handles failures. */
export function* exchangeMission(missionId: number) {
  const listed = yield* select(getMissionById, missionId);
  const mission = yield* call(fetchMissionById, missionId);
  yield* all([call(doMergeMission, mission, listed), call(doUploadPendingInFieldMaintenance, missionId)]);
  yield* put(postMissionData(missionId));
  yield* call(startPendingUploads, missionId);
  return mission;
}

function* sync(missionId: number) {
  yield* put(updateMissionSyncStatus(missionId, 'syncing'));
  yield* exchangeMission(missionId);
  yield* put(updateMissionSyncStatus(missionId, 'idle'));
}

function* fail(missionId: number, error: unknown) {
  yield* call(logException, error, 'SAGA:startSyncMissionById');
  if (getRefusal(error) === 403) {
    yield* call(logException, error, 'SAGA:startSyncMissionById - Access denied');
    yield* put(updateMissionSyncStatus(missionId, 'idle'));
    return { success: false, accessDenied: true, error } as const;
  }
  if (error instanceof Error && error.name === CustomErrorName.PROCESS_DRAFT_MISSION) {
    // Not marked as "failed": the list would offer a retry, which fails as long as the mission is a draft.
    yield* put(updateMissionSyncStatus(missionId, 'idle'));
    return { success: false, error };
  }
  const message = (error instanceof Error && error.message) || 'Sync failed';
  const failures = (yield* select(getMissionResultById, missionId))?.syncRetryCount ?? 0;
  yield* put(updateMissionSyncStatus(missionId, 'failed', message, new Date().toISOString(), failures + 1));
  return { success: false, error };
}

/** Fetches a mission, sends its files and maintenance records, and queues its post. Never throws. */
export function* startSyncMissionById(missionId: number) {
  return yield* runOnce<MissionSyncOutcome>(
    `syncMission ${missionId}`,
    function* () {
      try {
        yield* call(withLogoutRace(sync), missionId);
        return { success: true };
      } catch (failure) {
        return yield* call(fail, missionId, failure);
      }
    },
    ({ success, accessDenied }) => !success && !accessDenied,
  );
}
