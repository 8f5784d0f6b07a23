import { delay } from 'es-toolkit';
import { app } from '@/core/app';
import { isPlatformApiUrl } from '@/core/config';
import { AerowyndError, normalizeError } from '@/core/errors';
import { logException } from '@/core/logging';
import { sessionPart } from '@/core/session';
import {
  changeTokens,
  getRefreshToken,
  KeycloakAccessBasicConfig,
  noteSession,
  type Session,
  setAccessToken,
  setRefreshToken,
} from '@/core/tokens';
import { navToInteractionView, updateAuthentications } from '@/features/login/actions';
import { appState } from '@/platform/appState';
import { failure } from '@/platform/failure';
import { oidc } from '@/platform/oidc';
import { isOutOfReach } from '@/platform/oidc/isOutOfReach';
import type { OidcError, TokenSet } from '@/platform/oidc/types';
import { sessionOf } from './headers';

const getRenewals = sessionPart((): { last?: Promise<unknown> } => ({}));

/**
 * Milliseconds that a renewal waits for the one before it, which may hang for half a minute if its connection was
 * lost.
 */
const LONGEST_WAIT = 5000;

/**
 * Runs renewals one after the other. The sign-on server may accept each refresh token only once, and would refuse a
 * second use.
 */
export const renewInTurn = <T>(renewal: () => Promise<T>): Promise<T> => {
  const renewals = getRenewals();
  const turn = Promise.resolve(renewals.last);
  const done = turn.then(renewal);
  renewals.last = turn.then(() => Promise.race([done.catch(() => {}), delay(LONGEST_WAIT)]));
  return done;
};

export const doRefreshToken = async (refreshToken: string | null): Promise<TokenSet> => {
  if (!refreshToken) throw failure('There is no refresh token.', { code: 'invalid_grant' });
  // The sign-on server may accept a refresh token only once. If the system ended the app before the answer came, the
  // user would be signed out.
  if (!appState.hasBeenInFront()) throw new AerowyndError('The session is not renewed before the app has been opened.');
  return oidc.refresh(KeycloakAccessBasicConfig, refreshToken);
};

/** Stores the tokens of a refresh. Does nothing and returns undefined if the user has signed out in the meantime. */
export const updateAuthenticationTokens = (
  { accessToken, refreshToken, accessTokenExpirationDate }: TokenSet,
  session = noteSession(),
) =>
  changeTokens(async () => {
    if (session.hasEnded()) return undefined;
    await setRefreshToken(refreshToken);
    await setAccessToken(accessToken);
    if (session.hasEnded()) return undefined;
    const isAuthenticated = Boolean(accessToken && refreshToken);
    return app.dispatch(updateAuthentications({ isAuthenticated, accessTokenExpirationDate }));
  });

/** Fails if the user has signed out since the request began, so that its answer is not taken for the next user's. */
export const assertSession = (session: Session) => {
  if (session.hasEnded()) throw new AerowyndError('Signed out while the request was under way.');
};

/**
 * Whether the sign-on server has refused the token. An answer from elsewhere, such as a Wi-Fi login page, has no code.
 */
const isRefusal = (error: OidcError) => Boolean(error.code) && !isOutOfReach(error);

const renewAccessToken = async (session: Session, isBackground?: boolean): Promise<string> => {
  const refreshToken = await getRefreshToken();
  assertSession(session);
  let tokens: TokenSet;
  try {
    tokens = await doRefreshToken(refreshToken);
    if (!tokens.accessToken) throw new AerowyndError('The refresh brought no access token.');
  } catch (failure) {
    assertSession(session);
    logException(failure, 'tryRefreshToken');
    if (isRefusal(failure as OidcError))
      app.dispatch(navToInteractionView(isBackground ? { isBackground } : undefined));
    throw failure;
  }
  // If the tokens cannot be stored, the session is still valid: the next request renews it again.
  await updateAuthenticationTokens(tokens, session).catch((failure) => logException(failure, 'tryRefreshToken'));
  return tokens.accessToken;
};

/**
 * Handles a 401 of the platform: renews the tokens and calls `repeat` with the new "Authorization". It does neither if
 * the request's session has ended, because the server would take the request for the next user's.
 */
export const renewAndRepeat = async <T>(
  session: Session,
  repeat: (authorization: string) => Promise<T>,
  isBackground?: boolean,
) => {
  const accessToken = await renewInTurn(() => renewAccessToken(session, isBackground));
  assertSession(session);
  return repeat(`Bearer ${accessToken}`).catch((failure) => {
    assertSession(session);
    throw failure;
  });
};

/**
 * Sends a call that does not go through `apiClient`, such as a file transfer, and renews a refused token in the same
 * way. `attempt` sends it with the headers that it gets, and fails with the reply's `status`
 * (`convertFileTransferError`).
 */
export const withRenewal = async <T, Headers extends { Authorization: string }>(
  url: string,
  headers: Headers,
  attempt: (headers: Headers) => Promise<T>,
): Promise<T> => {
  const session = sessionOf(headers.Authorization);
  try {
    return await attempt(headers);
  } catch (failure) {
    if (normalizeError(failure).status !== 401 || !isPlatformApiUrl(url)) throw failure;
    return renewAndRepeat(session, (Authorization) => attempt({ ...headers, Authorization }));
  }
};
