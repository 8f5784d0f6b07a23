import { call } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { refreshCurrentUser } from './refreshCurrentUser';

export function* refreshCurrentUserOnPull() {
  if (planningSyncFlags.refreshUserOnPull) yield* call(refreshCurrentUser);
}
