import { call, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { DUMMY_LOG_FOLDER, listDroneAppFolders } from '../service/folders';

export function* hasDummyLogs() {
  return findSpecificOrgFeatureFlag(yield* select(getSelectedOrgFeatureFlags), FeatureFlag.DUMMY_LOG_FILES);
}

/** The folders to scan, in their order. */
export function* getDjiLogFileDirectories() {
  const folders = yield* call(listDroneAppFolders);
  return (yield* call(hasDummyLogs)) ? [...folders, DUMMY_LOG_FOLDER] : folders;
}
