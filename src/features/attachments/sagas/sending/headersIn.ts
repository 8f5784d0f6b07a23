import { call } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { assertSession } from '@/api/renewal';
import type { Session } from '@/core/tokens';
import { writeState } from '@/features/missionSync/sagas/writeState';

/**
 * The last step before something is sent. Another person's tokens are stored a while before the last one's records go, so
 * a run fails from the moment at which its session has ended.
 */
export function* headersIn(session: Session) {
  yield* call(writeState);
  const headers = yield* call(getRequestHeaders);
  assertSession(session);
  return headers;
}
