import { logException } from '@/core/logging';
import { KeycloakLogOutConfig, REDIRECT_URL } from '@/core/tokens';
import { oidc } from '@/platform/oidc';

/** Never fails: offline, or without an id token, the session at the issuer ends by itself later. */
export const endIssuerSession = (idToken: string | null) =>
  oidc
    .endSession(KeycloakLogOutConfig, { idToken, postLogoutRedirectUrl: REDIRECT_URL })
    .catch((failure) => logException(failure, 'SAGA:wipeAuthentications'));
