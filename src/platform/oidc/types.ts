export type OidcClient = { issuer: string; clientId: string };

export type OidcConfig = OidcClient & {
  /** The address to which the sign-in page returns on phones. A browser returns to the app's own page. */
  redirectUrl: string;
  scopes: string[];
};

export type TokenSet = {
  accessToken: string;
  refreshToken: string;
  idToken: string;
  /** UTC, ISO 8601. */
  accessTokenExpirationDate: string;
};

/**
 * `message` is "Network error" when the server cannot be reached and contains "cancelled" when the user gave up.
 * `code` and `error_description` are the server's, such as "invalid_grant" for a refused refresh.
 */
export type OidcError = Error & { code?: string; error_description?: string };

export type Oidc = {
  /** Opens the sign-in page. A newer call cancels one that still waits. */
  authorize(config: OidcConfig): Promise<TokenSet>;
  /** `refreshToken` is the given one when the server sends none; `idToken` may be empty. */
  refresh(config: OidcConfig, refreshToken: string): Promise<TokenSet>;
  /** Fails without an id token. */
  endSession(client: OidcClient, session: { idToken: string | null; postLogoutRedirectUrl: string }): Promise<void>;
  /**
   * True if this window is only the sign-in page that has returned, and must show nothing. The entry file calls it
   * before anything else.
   */
  completeSignIn(): boolean;
};
