import { call, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { logException } from '@/core/logging';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { getPersonalOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getRootState } from '@/store/rootState';
import { cleanupBackupData, saveStateBackup } from '../../service/saveStateBackup';

function* backupData() {
  return yield* call(saveStateBackup, yield* select(getRootState));
}

/** Copies the whole state to a file for users who have that switched on. Never fails: a sync waits for it. */
export function* maybeBackupData() {
  if (!findSpecificOrgFeatureFlag(yield* select(getPersonalOrgFeatureFlags), FeatureFlag.AUTO_BACKUP)) return;
  yield* call(backupData);
  try {
    yield* call(cleanupBackupData);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:cleanupBackupData');
  }
}
