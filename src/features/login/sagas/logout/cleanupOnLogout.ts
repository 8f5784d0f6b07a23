import { call } from 'typed-redux-saga';
import { clearQueryCache } from '@/api/graphql';
import { logException } from '@/core/logging';
import { getBaseDirectory } from '@/features/attachments/rules/baseDirectory';
import { cleanupMissionResults } from '@/features/missionSync/sagas/cleanupMissionResults';
import { wipeAllNotifications } from '@/features/notifications/sagas/wipeAllNotifications';
import { files } from '@/platform/files';

/** What a user leaves on the device beside the store. */
export function* cleanupOnLogout() {
  yield* call(cleanupMissionResults);
  try {
    yield* call(clearQueryCache);
  } catch {} // a query that was still open
  try {
    yield* call(files.remove, getBaseDirectory());
  } catch (failure) {
    logException(failure, 'cleanupOnLogout - file cleanup');
  }
  yield* call(wipeAllNotifications);
}
