import { BASE_URL } from '@/core/config';
import { getRefreshToken, noteSession } from '@/core/tokens';
import type { AuthenticatedUser } from '@/features/login/types';
import { type QueryOptions, type QueryText, sendQuery } from './graphql';
import type { RequestHeaders } from './headers';
import { doRefreshToken, renewInTurn, updateAuthenticationTokens } from './renewal';
import { send } from './send';

/** The preferences by group, such as "global", and then by component. */
export type Preferences = Record<string, Record<string, unknown> | undefined>;
type GenericCredentials = { identifier: string; credentials: string; integration: string };

/** Renews the session before it runs out. Failures are thrown as they are and not reported. */
export const refreshAndStoreAccessTokens = (refreshToken: string, session = noteSession()) =>
  renewInTurn(async () => {
    if ((await getRefreshToken()) !== refreshToken) return undefined; // renewed while this one waited
    const tokens = await doRefreshToken(refreshToken);
    return tokens.accessToken ? updateAuthenticationTokens(tokens, session) : undefined;
  });

const FIND_CURRENT_USER: QueryText<{ findCurrentUser: AuthenticatedUser }, Record<string, never>> = `
  query findCurrentUser {
    findCurrentUser {
      id
      firstName
      lastName
      email
      phoneNumber
      personalOrganisationId
      defaultOrganisationId
      activeJurisdictions {
        id
        name
        enabled
        ansp { id name }
        caa { id name }
        atsb { id name }
        identifier
        usersIdentifier { id name identifier startDate expiryDate status }
        notamAccess { available integration credentialsConfigured }
      }
    }
  }
`;

export const fetchAuthenticatedUser = (headers: RequestHeaders, options?: QueryOptions) =>
  sendQuery(FIND_CURRENT_USER, {}, headers, ({ findCurrentUser }) => findCurrentUser, options);

const preferencesUrl = `${BASE_URL}/mobileapi/user/preferences`;

export const getAllPreferences = (headers: RequestHeaders) =>
  send<Preferences>('getAllPreferences', { url: preferencesUrl, headers });

export const updatePreferences = (value: unknown, component: string, headers: RequestHeaders) =>
  send<unknown>('updatePreferences', {
    method: 'POST',
    url: `${preferencesUrl}?component=${encodeURIComponent(component)}`,
    data: value,
    headers,
  });

export const postCredentials = (credentials: GenericCredentials, headers: RequestHeaders) =>
  send<unknown>('postCredentials', {
    method: 'POST',
    url: `${BASE_URL}/mobileapi/user/credentials`,
    data: credentials,
    headers,
  });
