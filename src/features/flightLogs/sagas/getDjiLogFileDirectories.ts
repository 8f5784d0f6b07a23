import { call, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { DUMMY_LOG_FOLDER, listDroneAppFolders } from '../service/folders';

export function* hasDummyLogs() {
  return yield* select(selectedOrgHasFeature(FeatureFlag.DUMMY_LOG_FILES));
}

/** The folders to scan, in their order. */
export function* getDjiLogFileDirectories() {
  const folders = yield* call(listDroneAppFolders);
  return (yield* call(hasDummyLogs)) ? [...folders, DUMMY_LOG_FOLDER] : folders;
}
