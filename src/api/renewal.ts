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

/** In milliseconds. A renewal that began on a connection which is gone may hang for half a minute. */
const LONGEST_WAIT = 5000;

/** One after the other: the sign-on may take each refresh token once, and would refuse it to the second. */
export const renewInTurn = <T>(renewal: () => Promise<T>): Promise<T> => {
  const renewals = getRenewals();
  const turn = Promise.resolve(renewals.last);
  const done = turn.then(renewal);
  renewals.last = turn.then(() => Promise.race([done.catch(() => {}), delay(LONGEST_WAIT)]));
  return done;
};

export const doRefreshToken = async (refreshToken: string | null): Promise<TokenSet> => {
  if (!refreshToken) throw failure('There is no refresh token.', { code: 'invalid_grant' });
  // The sign-on may take a refresh token once. Were the app ended before the answer, the person would be signed out.
  if (!appState.hasBeenInFront()) throw new AerowyndError('The session is not renewed before the app has been opened.');
  return oidc.refresh(KeycloakAccessBasicConfig, refreshToken);
};

/** Stores what a refresh brought. A session that has ended since stays ended, and nothing is returned. */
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

/** What the server says of a session that has ended is not about whoever is signed in now. */
export const assertSession = (session: Session) => {
  if (session.hasEnded()) throw new AerowyndError('Signed out while the request was under way.');
};

/** The issuer itself names its reason; what answers in its place, such as a Wi-Fi portal, does not. */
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
  // The session is alive even so: the next request renews it again.
  await updateAuthenticationTokens(tokens, session).catch((failure) => logException(failure, 'tryRefreshToken'));
  return tokens.accessToken;
};

/**
 * What follows the platform's 401: the tokens are renewed and `repeat` gets the new "Authorization". Neither happens once
 * the request's session has ended, for the server would take it as the next person's.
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
 * The same for a call that does not go through `apiClient`, such as a file transfer. `attempt` sends it with the headers
 * that it is given, and fails with the reply's `status` (`convertFileTransferError`).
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
