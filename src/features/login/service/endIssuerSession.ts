import { logException } from '@/core/logging';
import { KeycloakLogOutConfig, REDIRECT_URL } from '@/core/tokens';
import { oidc } from '@/platform/oidc';

/** Ends the session on the login server. Never fails: a session that cannot be ended expires by itself. */
export const endIssuerSession = (idToken: string | null) =>
  oidc
    .endSession(KeycloakLogOutConfig, { idToken, postLogoutRedirectUrl: REDIRECT_URL })
    .catch((failure) => logException(failure, 'SAGA:wipeAuthentications'));
