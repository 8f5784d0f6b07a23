import { AuthRequest } from 'expo-auth-session';
import { failure } from '../failure';
import type { Oidc, OidcError, TokenSet } from './types';

type Endpoints = { authorization_endpoint: string; token_endpoint: string; end_session_endpoint: string };
type TokenReply = { access_token: string; refresh_token?: string; id_token?: string; expires_in?: number };
type Refusal = { error?: string; error_description?: string };

/** A web page outside the app that leads back to it. */
export type OutsidePage = {
  /** Completes with the address that led back to the app, or with null if the user closed the page. */
  show(url: string): Promise<string | null>;
  close(): void;
};

type Surroundings = {
  /** Called at once, while the user's tap still allows a window to open. */
  openPage(redirectUrl: string): OutsidePage;
  redirectUrlOf(given: string): string;
  visitEndSession(url: string, redirectUrl: string): Promise<void>;
};

export const cancelled = (): OidcError => failure('The sign-in was cancelled', {});

const refusalOf = ({ error, error_description }: Refusal, otherwise: string): OidcError =>
  failure(error_description ?? error ?? otherwise, { code: error, error_description });

/** Milliseconds until a request is given up. Phones would wait for ever. */
const LIMIT = 30000;

const ask = async <T>(url: string, form?: Record<string, string>): Promise<T> => {
  let reply: Response;
  let answer: (T & Refusal) | null;
  try {
    reply = await fetch(url, {
      signal: AbortSignal.timeout(LIMIT),
      ...(form && {
        method: 'POST',
        // Android's `fetch` sets no content type by itself.
        headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
        body: new URLSearchParams(form),
      }),
    });
    answer = await reply.json().catch(() => null);
  } catch {
    throw failure('Network error', {});
  }
  if (reply.ok && answer) return answer;
  const code = reply.status === 503 ? 'temporarily_unavailable' : reply.status >= 500 ? 'server_error' : undefined;
  const text = `The sign-in server answered with status ${reply.status}`;
  throw refusalOf(typeof answer?.error === 'string' ? answer : { error: code, error_description: text }, text);
};

/** The endpoints by issuer, until a request to them fails. */
const knownEndpoints = new Map<string, Endpoints>();

const discover = async (issuer: string): Promise<Endpoints> => {
  const known = knownEndpoints.get(issuer);
  if (known) return known;
  const found = await ask<Endpoints>(`${issuer}/.well-known/openid-configuration`);
  if (found.token_endpoint) knownEndpoints.set(issuer, found); // the login page of a Wi-Fi network has none
  return found;
};

const toTokenSet = (reply: Partial<TokenReply>, refreshToken = ''): TokenSet => {
  if (!reply.access_token) throw failure('The sign-in server sent no token', {});
  return {
    accessToken: reply.access_token,
    refreshToken: reply.refresh_token ?? refreshToken,
    idToken: reply.id_token ?? '',
    accessTokenExpirationDate: new Date(Date.now() + (reply.expires_in ?? 0) * 1000).toISOString(),
  };
};

const fetchTokens = async (issuer: string, form: Record<string, string>, refreshToken?: string): Promise<TokenSet> => {
  const { token_endpoint } = await discover(issuer);
  try {
    return toTokenSet(await ask<TokenReply>(token_endpoint, form), refreshToken);
  } catch (failure) {
    knownEndpoints.delete(issuer);
    throw failure;
  }
};

export const createOidc = ({ openPage, redirectUrlOf, visitEndSession }: Surroundings) => {
  let open: OutsidePage | undefined;

  return {
    authorize: async ({ issuer, clientId, redirectUrl, scopes }) => {
      open?.close();
      const redirectUri = redirectUrlOf(redirectUrl);
      const page = openPage(redirectUri);
      open = page;
      try {
        const { authorization_endpoint } = await discover(issuer);
        const request = new AuthRequest({ clientId, redirectUri, scopes });
        const url = await request.makeAuthUrlAsync({ authorizationEndpoint: authorization_endpoint });
        const returned = await page.show(url);
        if (!returned) throw cancelled();
        const { type, ...result } = request.parseReturnUrl(returned);
        const { code, error, error_description } = 'params' in result ? result.params : {};
        if (type !== 'success' || !code) throw refusalOf({ error, error_description }, 'The sign-in page sent no code');
        return await fetchTokens(issuer, {
          grant_type: 'authorization_code',
          client_id: clientId,
          redirect_uri: redirectUri,
          code,
          code_verifier: request.codeVerifier ?? '',
        });
      } finally {
        if (open === page) {
          page.close();
          open = undefined;
        }
      }
    },

    refresh: async ({ issuer, clientId }, refreshToken) => {
      const form = { grant_type: 'refresh_token', client_id: clientId, refresh_token: refreshToken };
      return fetchTokens(issuer, form, refreshToken);
    },

    endSession: async ({ issuer, clientId }, { idToken, postLogoutRedirectUrl }) => {
      if (!idToken) throw failure('There is no id token to sign out with', {});
      const { end_session_endpoint } = await discover(issuer);
      const redirectUrl = redirectUrlOf(postLogoutRedirectUrl);
      const query = new URLSearchParams({
        client_id: clientId,
        id_token_hint: idToken,
        post_logout_redirect_uri: redirectUrl,
      });
      await visitEndSession(`${end_session_endpoint}?${query}`, redirectUrl);
    },
  } satisfies Omit<Oidc, 'completeSignIn'>;
};
