import { call } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { assertSession } from '@/api/renewal';
import type { Session } from '@/core/tokens';
import { writeState } from '@/features/missionSync/sagas/writeState';

/**
 * Has to be called right before something is sent. Fails if the user has signed out since the session was noted: the
 * next user's tokens are stored before the old user's records are removed.
 */
export function* headersIn(session: Session) {
  yield* call(writeState);
  const headers = yield* call(getRequestHeaders);
  assertSession(session);
  return headers;
}
