import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { text } from 'node:stream/consumers';
import { escape as escapeHtml } from 'es-toolkit/string';
import Provider, { errors, type KoaContextWithOIDC } from 'oidc-provider';
import { signOnKey } from '../demo/signOnKey';
import { page } from '../page';
import { accountOf, isRedirectAllowed, PATHS, signIn } from './accounts';
import { signInPage } from './signInPage';
import { createStore } from './store';
import { CLIENT_ID, SCOPE, type Tokens } from './tokens';

const withQuery = (address: string, query: { [key: string]: string | undefined }): string => {
  const url = new URL(address);
  for (const [key, value] of Object.entries(query)) if (value !== undefined) url.searchParams.set(key, value);
  return url.href;
};

const refuse = (description: string) => new errors.CustomOIDCProviderError('invalid_grant', description);

export const createProvider = (tokens: Tokens, publicUrl: string): Provider => {
  const issuer = `${publicUrl}/sso`;
  const provider = new Provider(issuer, {
    adapter: createStore(),
    clients: [
      {
        client_id: CLIENT_ID,
        application_type: 'native',
        token_endpoint_auth_method: 'none',
        grant_types: ['authorization_code', 'refresh_token', 'password'],
        redirect_uris: ['http://127.0.0.1/'],
        id_token_signed_response_alg: 'ES256',
      },
    ],
    jwks: { keys: [signOnKey] },
    routes: { authorization: PATHS.authorization, token: PATHS.token, jwks: PATHS.jwks },
    scopes: SCOPE.split(' '),
    claims: { openid: ['sub'], profile: ['name'], email: ['email'] },
    clientBasedCORS: () => true,
    cookies: { keys: [randomUUID()] },
    discovery: { end_session_endpoint: issuer + PATHS.logout, userinfo_endpoint: issuer + PATHS.userinfo },
    features: {
      devInteractions: { enabled: false },
      pushedAuthorizationRequests: { enabled: false },
      rpInitiatedLogout: { enabled: false },
      userinfo: { enabled: false },
    },
    findAccount: (_ctx, id) => {
      const account = accountOf(Number(id));
      return account && { accountId: id, claims: () => ({ sub: id, name: account.name, email: account.email }) };
    },
    issueRefreshToken: () => false,
    pkce: { methods: ['S256'], required: () => false },
    renderError: (ctx, { error, error_description: description }) => {
      ctx.type = 'html';
      const reason = escapeHtml(`${error}: ${description ?? ''}`);
      ctx.body = page(
        'Sign-in failed',
        `<h1>Sign-in failed</h1>
<p>Go back to Orvane and try again. If it fails again, pass this message on to your support:</p>
<p>${reason}</p>`,
      );
    },
    ttl: { AccessToken: 60, AuthorizationCode: 60, Grant: 60, IdToken: 60, Interaction: 60, Session: 60 },
  });

  provider.proxy = true; // the caller's `host` and `x-forwarded-proto` are replaced by the public ones
  provider.Client.prototype.redirectUriAllowed = (address) => isRedirectAllowed(address, publicUrl);

  provider.registerGrantType(
    'password',
    async (ctx, next) => {
      const account = signIn(ctx.oidc.params?.username, ctx.oidc.params?.password);
      if (!account) throw refuse('Wrong user name or password.');
      ctx.body = await tokens.issue(account);
      await next();
    },
    ['username', 'password'],
  );
  provider.registerGrantType(
    'refresh_token',
    async (ctx, next) => {
      const refresh = await tokens.readRefresh(String(ctx.oidc.params?.refresh_token));
      const account = refresh && accountOf(refresh.userId);
      if (!account) throw refuse('The refresh token is not valid any more.');
      ctx.body = await tokens.issue(account, refresh.session);
      await next();
    },
    ['refresh_token'],
  );

  /** Shows the sign-in page, or answers its form. It sets no cookie, so the user has to sign in every time. */
  const askToSignIn = async (ctx: KoaContextWithOIDC, form: URLSearchParams | undefined) => {
    const { client, params } = ctx.oidc;
    const redirectUri = String(params?.redirect_uri);
    const state = params?.state as string | undefined;
    ctx.remove('set-cookie');
    ctx.remove('location');
    if (form?.has('cancel')) {
      const refused = { error: 'access_denied', error_description: 'cancelled by user', state };
      ctx.status = 302;
      return ctx.redirect(withQuery(redirectUri, refused));
    }
    const account = form && signIn(form.get('username'), form.get('password'));
    if (!account || !client) {
      ctx.status = 200;
      ctx.type = 'html';
      ctx.body = signInPage(form?.get('username') ?? '', form && 'Wrong email or password. Please try again.');
      return;
    }
    const accountId = String(account.id);
    const grant = new provider.Grant({ accountId, clientId: client.clientId });
    grant.addOIDCScope(SCOPE);
    const code = new provider.AuthorizationCode({
      accountId,
      client,
      codeChallenge: params?.code_challenge as string | undefined,
      codeChallengeMethod: params?.code_challenge_method as string | undefined,
      gty: 'authorization_code',
      grantId: await grant.save(),
      nonce: params?.nonce as string | undefined,
      redirectUri,
      scope: SCOPE,
    });
    ctx.status = 302;
    ctx.redirect(withQuery(redirectUri, { code: await code.save(), state }));
  };

  provider.use(async (ctx, next) => {
    let form: URLSearchParams | undefined;
    if (ctx.method === 'POST' && ctx.path === PATHS.authorization) {
      form = new URLSearchParams(await text(ctx.req as IncomingMessage));
      // the app's request is in the address, and is checked as it was when the page was shown
      ctx.method = 'GET';
      delete ctx.req.headers['content-type'];
    }
    await next();
    const { oidc } = ctx as unknown as Partial<KoaContextWithOIDC>;
    if (oidc?.route === 'authorization' && oidc.entities.Interaction) {
      await askToSignIn(ctx as unknown as KoaContextWithOIDC, form);
    }
    const code = oidc?.route === 'token' ? oidc.entities.AuthorizationCode : undefined;
    const account = code?.accountId && accountOf(Number(code.accountId));
    if (account && ctx.status === 200) ctx.body = await tokens.issue(account, undefined, code.nonce);
  });
  return provider;
};
