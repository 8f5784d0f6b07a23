import { sessionPart } from '@/core/session';
import type { AnalyticsClient } from '@/platform/analytics/types';
import type { TokenSet } from '@/platform/oidc/types';
import type { AuthenticatedUser } from '../types';

/**
 * The tokens and the user of a new sign-in after a session has ended. If it is another person, they are stored only
 * when that person chooses to continue. Otherwise the previous user's work could be sent in the new user's name.
 */
export const getHeldSignIn = sessionPart(
  (): { tokens?: TokenSet; user?: AuthenticatedUser; mixpanel?: AnalyticsClient } => ({}),
);

/** Replaces the held sign-in. Its user is not known yet. */
export const holdSignIn = (tokens?: TokenSet, mixpanel?: AnalyticsClient) => {
  Object.assign(getHeldSignIn(), { tokens, mixpanel, user: undefined });
};

/** Clears the held sign-in and returns its tokens. */
export const releaseSignIn = () => {
  const { tokens } = getHeldSignIn();
  holdSignIn(undefined);
  return tokens;
};
