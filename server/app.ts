import { createServer as createHttpServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import Fastify, { type FastifyError, type FastifyReply, type FastifyRequest } from 'fastify';
import { type Context, Refusal, type Routes } from './context';
import { createJournal } from './control/journal';
import { createReplyRules } from './control/replyRules';
import { demoWorld } from './demo/world';
import { createFront, MAX_BODY_BYTES } from './front';
import { parseBody } from './requestBody';
import { airspace } from './routes/airspace';
import { approvals } from './routes/approvals';
import { control, guardControl } from './routes/control';
import { controlMissions } from './routes/controlMissions';
import { documentation } from './routes/documentation';
import { files } from './routes/files';
import { graphql } from './routes/graphql';
import { maintenance } from './routes/maintenance';
import { maps } from './routes/maps';
import { missions } from './routes/missions';
import { foreignPage, pages } from './routes/pages';
import { pictures } from './routes/pictures';
import { planning } from './routes/planning';
import { registers } from './routes/registers';
import { signOn } from './routes/signOn';
import { user } from './routes/user';
import { serveWebApp } from './routes/webApp';
import { createTokens, newSignOnState, type SignOnState, type Tokens } from './signOn/tokens';
import { readState, stateWriter } from './stateFile';
import type { World } from './world';

export type ServerOptions = {
  /** 0 stands for any free port. */
  port: number;
  host?: string;
  publicUrl?: string;
  /** The folder with the app's web bundle. */
  webRoot?: string;
  /** Keeps the state between starts. */
  stateFile?: string;
  /** Starts with the demo data, whatever the state file holds. */
  fresh?: boolean;
};

const listen = (server: Server, port: number, host: string) =>
  new Promise<number>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, host, () => {
      server.off('error', reject);
      resolve((server.address() as AddressInfo).port);
    });
  });

const close = (server: Server) =>
  new Promise<void>((resolve) => {
    server.close(() => resolve());
    server.closeAllConnections();
  });

/** Listens on this port and on the next one, for the second server. For a free port the next one must be free too. */
const listenTwice = async (port: number, host: string, main: Server, foreign: Server): Promise<number> => {
  for (let tries = 1; ; tries += 1) {
    const taken = await listen(main, port, host);
    try {
      await listen(foreign, taken + 1, host);
      return taken;
    } catch (error) {
      await close(main);
      if (port !== 0 || tries === 20) throw error;
    }
  }
};

/** Sets `caller` for everything that needs a platform token, or refuses the request. */
const authorise = (tokens: Tokens) => async (request: FastifyRequest) => {
  const path = request.routeOptions.url ?? request.url;
  if (!/^\/(mobileapi|graphql)(\/|\?|$)/.test(path) || path.startsWith('/mobileapi/debug/')) return;
  request.caller = await tokens.caller(request.headers.authorization);
  if (!request.caller || !('userId' in request.caller)) throw new Refusal(401, 'Sign in first.');
};

const refuse = (error: FastifyError | Refusal, request: FastifyRequest, reply: FastifyReply) => {
  const status = error instanceof Refusal ? error.status : (error.statusCode ?? 500);
  if (status >= 500) console.error(`${request.method} ${request.url}:`, error);
  const details = error instanceof Refusal ? error.details : {};
  return reply.code(status).send({ ...details, status, message: error.message });
};

/**
 * Keeps the framework from loading its own checks, which would take a tenth of the start. `body.ts` checks the bodies.
 */
const noSchemas = () => () => {
  throw new Error('Routes have no schemas here.');
};

const createInside = (context: Context, tokens: Tokens, routes: Routes[], webRoot: string | undefined) => {
  const app = Fastify({
    bodyLimit: MAX_BODY_BYTES,
    routerOptions: { maxParamLength: 1000 },
    frameworkErrors: refuse,
    schemaController: { compilersFactory: { buildValidator: noSchemas, buildSerializer: noSchemas } },
  });
  app.setErrorHandler(refuse);

  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', { parseAs: 'buffer' }, async (request: FastifyRequest, bytes: Buffer) =>
    parseBody(
      request.method,
      new URL(request.url, 'http://localhost').pathname,
      request.headers['content-type'],
      bytes,
    ),
  );

  app.addHook('onRequest', async (request) => {
    if ((request.routeOptions.url ?? request.url).startsWith('/control/')) guardControl(request);
  });
  app.addHook('onRequest', authorise(tokens));
  app.addHook('onResponse', async ({ method }) => {
    if (method !== 'GET' && method !== 'HEAD') context.changed();
  });

  for (const add of routes) app.register(async (scope) => add(scope, context));
  serveWebApp(app, webRoot);
  return app;
};

type State = { world: Omit<World, 'files'>; signOn: SignOnState };

/** Builds the whole server behind the port. Addresses in its replies begin with `url`. */
const assemble = async ({ webRoot, stateFile, fresh = false }: ServerOptions, url: string) => {
  const kept = stateFile && !fresh ? await readState<State, World['files'][string]>(stateFile) : undefined;
  const signOnState = kept?.state.signOn ?? newSignOnState();
  const tokens = createTokens(signOnState, `${url}/sso`);
  const journal = createJournal();
  const rules = createReplyRules();
  const closing = new AbortController();

  const context: Context = {
    world: kept ? { ...kept.state.world, files: kept.uploads } : demoWorld(new Date()),
    publicUrl: url,
    changed: () => writer?.changed(),
  };
  const toKeep = () => {
    const { files: uploads, ...world } = context.world;
    return { state: { world, signOn: signOnState } satisfies State, uploads };
  };
  const writer = stateFile ? stateWriter(stateFile, toKeep, kept?.uploads) : undefined;

  const routes: Routes[] = [
    airspace(tokens),
    approvals,
    control({ tokens, journal, rules }),
    controlMissions,
    documentation,
    files,
    graphql,
    maintenance,
    maps,
    missions,
    pages(tokens),
    pictures,
    planning,
    registers,
    signOn(tokens),
    user,
  ];
  const app = createInside(context, tokens, routes, webRoot);
  await app.ready();
  return {
    answer: createFront({ app, tokens, journal, rules, closing: closing.signal }),
    endWaiting: () => closing.abort(),
    close: async () => {
      await app.close();
      await writer?.flush();
    },
  };
};

export const createServer = async (options: ServerOptions): Promise<{ url: string; close(): Promise<void> }> => {
  let answer: RequestListener = (_request, response) => response.writeHead(503).end();
  const main = createHttpServer({ keepAliveTimeout: 60_000, requestTimeout: 0 }, (request, response) =>
    answer(request, response),
  );
  const foreign = createHttpServer(({ url }, response) => {
    if (url !== '/foreign') return response.writeHead(404).end();
    return response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(foreignPage);
  });
  const port = await listenTwice(options.port, options.host ?? '127.0.0.1', main, foreign);
  const url = (options.publicUrl ?? `http://localhost:${port}`).replace(/\/+$/, '');
  const closePorts = () => Promise.all([close(main), close(foreign)]);
  try {
    const inside = await assemble(options, url);
    answer = inside.answer;
    return {
      url,
      close: async () => {
        inside.endWaiting();
        await closePorts();
        await inside.close();
      },
    };
  } catch (error) {
    await closePorts();
    throw error;
  }
};
