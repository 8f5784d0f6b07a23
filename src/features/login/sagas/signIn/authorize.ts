import { call, cancelled } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';
import { KeycloakLoginConfig } from '@/core/tokens';
import { oidc } from '@/platform/oidc';
import type { TokenSet } from '@/platform/oidc/types';
import { endIssuerSession } from '../../service/endIssuerSession';

const getLatest = sessionPart((): { attempt?: Promise<TokenSet> } => ({}));

/**
 * Lets the user sign in on the login server's page. If the saga is cancelled, a session from a late answer is ended.
 */
export function* authorize() {
  const attempt = oidc.authorize(KeycloakLoginConfig);
  const latest = getLatest();
  latest.attempt = attempt;
  const discard = async ({ idToken }: TokenSet) => {
    // A newer sign-in may use the same session and the same page.
    if (latest.attempt === attempt) await endIssuerSession(idToken);
  };
  try {
    return yield* call(() => attempt);
  } finally {
    if (yield* cancelled()) attempt.then(discard, () => {});
    else latest.attempt = undefined;
  }
}
