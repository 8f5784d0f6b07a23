import { sessionPart } from '@/core/session';
import type { AnalyticsClient } from '@/platform/analytics/types';
import type { TokenSet } from '@/platform/oidc/types';
import type { AuthenticatedUser } from '../types';

/**
 * What a verification has brought while it is not settled whose it is. Nothing of another person reaches the store or the
 * token storage before they choose to go on: until then the work of the person before could be sent in their name.
 */
export const getHeldSignIn = sessionPart(
  (): { tokens?: TokenSet; user?: AuthenticatedUser; mixpanel?: AnalyticsClient } => ({}),
);

/** Takes the place of what was held; whose it is remains to be asked. */
export const holdSignIn = (tokens?: TokenSet, mixpanel?: AnalyticsClient) => {
  Object.assign(getHeldSignIn(), { tokens, mixpanel, user: undefined });
};

/** Empties the held sign-in, and answers with the tokens that it had. */
export const releaseSignIn = () => {
  const { tokens } = getHeldSignIn();
  holdSignIn(undefined);
  return tokens;
};
