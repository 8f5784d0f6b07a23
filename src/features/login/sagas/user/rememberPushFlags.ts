import { select } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';
import { getPersonalOrgFeatureFlags } from '@/features/missions/selectors/list';

const getKnown = sessionPart((): { flags: readonly string[] } => ({ flags: [] }));

/** For the logout, which finds the organisations gone. */
export function* rememberPushFlags() {
  getKnown().flags = yield* select(getPersonalOrgFeatureFlags);
}

export const getKnownPushFlags = () => getKnown().flags;
