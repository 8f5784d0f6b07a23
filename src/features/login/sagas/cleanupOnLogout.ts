import { call } from 'typed-redux-saga';
import { clearQueryCache } from '../../../api/graphql';
import { logException } from '../../../core/logging';
import { files } from '../../../platform/files';
import { getBaseDirectory } from '../../attachments/rules/baseDirectory';
import { cleanupMissionResults } from '../../missionSync/sagas/cleanupMissionResults';
import { wipeAllNotifications } from '../../notifications/sagas/wipeAllNotifications';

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
