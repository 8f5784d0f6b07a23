import type { IncomingMessage, RequestListener } from 'node:http';
import type { FastifyInstance } from 'fastify';
import { type Context, Refusal } from '../context';
import { page } from '../page';
import { accountOf, isRedirectAllowed, PATHS } from '../signOn/accounts';
import type { Tokens } from '../signOn/tokens';

type LogoutQuery = {
  redirect_uri?: string;
  post_logout_redirect_uri?: string;
  id_token_hint?: string;
  state?: string;
};

export const signOn =
  (tokens: Tokens) =>
  (app: FastifyInstance, context: Context): void => {
    app.get<{ Querystring: LogoutQuery }>(`/sso${PATHS.logout}`, async ({ query }, reply) => {
      if (query.id_token_hint) {
        await tokens.endSession(query.id_token_hint);
        context.changed();
      }
      const address = query.redirect_uri ?? query.post_logout_redirect_uri;
      if (!address) {
        return reply.type('text/html').send(page('Signed out', '<h1>Orvane</h1><p>You are signed out.</p>'));
      }
      if (!isRedirectAllowed(address, context.publicUrl)) {
        throw new Refusal(400, 'This address is not allowed after signing out.', { code: 'REDIRECT_REFUSED' });
      }
      const url = new URL(address);
      if (query.state) url.searchParams.set('state', query.state);
      return reply.redirect(url.href);
    });

    app.get(`/sso${PATHS.userinfo}`, async ({ headers }) => {
      const caller = await tokens.caller(headers.authorization);
      const account = caller && 'userId' in caller && accountOf(caller.userId);
      if (!account) throw new Refusal(401, 'Sign in first.');
      return { sub: String(account.id), name: account.name, email: account.email };
    });

    let provider: Promise<RequestListener> | undefined;
    // loaded at the first sign-in, because it takes as long as all the rest of the server
    const load = async () => {
      const { createProvider } = await import('../signOn/provider');
      return createProvider(tokens, context.publicUrl).callback();
    };
    const { host, protocol } = new URL(context.publicUrl);
    app.register(async (rest) => {
      rest.removeAllContentTypeParsers();
      rest.addContentTypeParser('*', (_request, _payload, done) => done(null));
      rest.all('/sso/*', async (request, reply) => {
        provider ??= load();
        const answer = await provider;
        const raw: IncomingMessage & { originalUrl?: string } = request.raw;
        raw.originalUrl = raw.url;
        raw.url = raw.url?.slice('/sso'.length);
        // makes addresses in replies begin with the public one, whatever name the caller uses
        Object.assign(raw.headers, { host, 'x-forwarded-proto': protocol.slice(0, -1) });
        reply.hijack();
        void answer(raw, reply.raw);
      });
    });
  };
