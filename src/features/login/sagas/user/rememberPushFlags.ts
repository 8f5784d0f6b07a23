import { select } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';
import { getPersonalOrgFeatureFlags } from '@/features/missions/selectors/list';

const getKnown = sessionPart((): { flags: readonly string[] } => ({ flags: [] }));

/** Keeps the flags for the logout, which needs them after the organisations have been deleted. */
export function* rememberPushFlags() {
  getKnown().flags = yield* select(getPersonalOrgFeatureFlags);
}

export const getKnownPushFlags = () => getKnown().flags;
