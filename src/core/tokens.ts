import { config } from '@/platform/config';
import { createQueue } from '@/platform/createQueue';
import { CLIENT_ID, deleteSecureItem, getSecureItem, setSecureItem } from './secureItems';

export { CLIENT_ID };
export const REDIRECT_URL = `${config.URL_SCHEME}:/callback`;
export const SCOPES = ['openid', 'profile', 'email', 'offline_access'];
export const KeycloakLogOutConfig = { issuer: config.SSO_ISSUER, clientId: CLIENT_ID };
export const KeycloakAccessBasicConfig = { ...KeycloakLogOutConfig, redirectUrl: REDIRECT_URL, scopes: SCOPES };
export const KeycloakLoginConfig = { ...KeycloakAccessBasicConfig };
export const LOGOUT_WITHOUT_IDTOKEN = `${config.SSO_ISSUER}/protocol/openid-connect/logout?redirect_uri=${REDIRECT_URL}`;

const OWN_ITEMS = ['accessToken', 'refreshToken', 'idToken'] as const;
const EXTERNAL_ITEMS = [
  'externalAirspaceAccessToken',
  'externalAirspaceAuthorisationAccessToken',
  'externalAirspaceAccessTokenExpiry',
  'externalAirspaceAuthorisationAccessTokenExpiry',
  'externalAirspaceAuthorisationMissionId',
] as const;
type Item = (typeof OWN_ITEMS)[number] | (typeof EXTERNAL_ITEMS)[number];

const reader = (key: Item) => () => getSecureItem(key).catch(() => null);
const writer = (key: Item) => (text: string) => setSecureItem(key, text);

export const getAccessToken = reader('accessToken');
export const setAccessToken = writer('accessToken');
export const getRefreshToken = reader('refreshToken');
export const setRefreshToken = writer('refreshToken');
export const getIdToken = reader('idToken');
/** @public */
export const setIdToken = writer('idToken');

/** Tokens of a jurisdiction's own services; an "expiry" holds the time at which its token was obtained. */
export const getExternalAirspaceAccessToken = reader('externalAirspaceAccessToken');
export const setExternalAirspaceAccessToken = writer('externalAirspaceAccessToken');
export const getExternalAirspaceAccessTokenExpiry = reader('externalAirspaceAccessTokenExpiry');
export const setExternalAirspaceAccessTokenExpiry = writer('externalAirspaceAccessTokenExpiry');
export const getExternalAirspaceAuthorisationAccessToken = reader('externalAirspaceAuthorisationAccessToken');
export const setExternalAirspaceAuthorisationAccessToken = writer('externalAirspaceAuthorisationAccessToken');
export const getExternalAirspaceAuthorisationAccessTokenExpiry = reader(
  'externalAirspaceAuthorisationAccessTokenExpiry',
);
export const setExternalAirspaceAuthorisationAccessTokenExpiry = writer(
  'externalAirspaceAuthorisationAccessTokenExpiry',
);
/** The only mission for which the authorisation token is valid. */
export const getExternalAirspaceAuthorisationMissionId = reader('externalAirspaceAuthorisationMissionId');
export const setExternalAirspaceAuthorisationMissionId = writer('externalAirspaceAuthorisationMissionId');

// Never reset, not even at a logout, so that a session notices every deletion.
let deletions = 0;

/** A session ends when its tokens are deleted or replaced by a new sign-in, but not when they are renewed. */
export type Session = { hasEnded: () => boolean };

/** Notes the present session. To be called before a token is read, never after. */
export const noteSession = (): Session => {
  const began = deletions;
  return { hasEnded: () => deletions !== began };
};

/** Runs changes of several tokens one after the other, so that a refresh and a logout never leave half of each. */
export const changeTokens = createQueue();

export const deleteExternalTokens = async () => {
  for (const key of EXTERNAL_ITEMS) await deleteSecureItem(key);
};

/**
 * Changes the tokens and ends the session. The change is counted at its start and at its end, because a token that is
 * read in between may still be the old one.
 */
const endSessionBy = (change: () => Promise<unknown>) => {
  deletions += 1;
  return changeTokens(async () => {
    try {
      await change();
    } finally {
      deletions += 1;
    }
  });
};

export const deleteAuthTokens = () =>
  endSessionBy(async () => {
    for (const key of OWN_ITEMS) await deleteSecureItem(key);
    await deleteExternalTokens();
  });

/** Stores the tokens of a sign-in. They may belong to another person than the stored ones. */
export const replaceAuthTokens = (tokens: Record<(typeof OWN_ITEMS)[number], string>) =>
  endSessionBy(() => Promise.all(OWN_ITEMS.map((key) => setSecureItem(key, tokens[key]))));
