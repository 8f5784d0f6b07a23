import { call } from 'typed-redux-saga';
import { clearQueryCache } from '@/api/graphql';
import { logException } from '@/core/logging';
import { getBaseDirectory } from '@/features/attachments/rules/baseDirectory';
import { cleanupMissionResults } from '@/features/missionSync/sagas/cleanupMissionResults';
import { wipeAllNotifications } from '@/features/notifications/sagas/wipeAllNotifications';
import { files } from '@/platform/files';

/** Deletes the user's data outside the store, such as files and notifications. */
export function* cleanupOnLogout() {
  yield* call(cleanupMissionResults);
  try {
    yield* call(clearQueryCache);
  } catch {} // fails if a query is still running
  try {
    yield* call(files.remove, getBaseDirectory());
  } catch (failure) {
    logException(failure, 'cleanupOnLogout - file cleanup');
  }
  yield* call(wipeAllNotifications);
}
