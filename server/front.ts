import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyInstance, InjectOptions } from 'fastify';
import type { Journal } from './control/journal';
import { isWorkedOff, type Reply, type ReplyRules, replyBy } from './control/replyRules';
import type { Tokens } from './signOn/tokens';

export const MAX_BODY_BYTES = 100 * 1024 * 1024;

const ALLOWED = {
  'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
  'access-control-allow-headers':
    'content-type, authorization, x-aerowynd-ui, cache-control, x-ms-meta-email, x-ms-meta-organisation, x-ms-meta-client',
  'access-control-expose-headers': 'content-length',
  'access-control-max-age': '600',
};

const crossOrigin = (origin: string | undefined): Reply['headers'] =>
  origin ? { ...ALLOWED, 'access-control-allow-origin': origin, vary: 'origin' } : ALLOWED;

/** Reads the body of a request; undefined if it is too large. */
const readBody = async (request: IncomingMessage): Promise<Buffer | undefined> => {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    size += chunk.length;
    if (size <= MAX_BODY_BYTES) chunks.push(chunk);
  }
  return size > MAX_BODY_BYTES ? undefined : Buffer.concat(chunks);
};

const send = (response: ServerResponse, { status, headers, body }: Reply, cutAfterBytes?: number | null) => {
  const bodiless = status === 204 || status === 304 || response.req.method === 'HEAD';
  response.writeHead(status, bodiless ? headers : { ...headers, 'content-length': String(body.length) });
  if (typeof cutAfterBytes !== 'number' || cutAfterBytes >= body.length) {
    response.end(bodiless ? undefined : body);
    return;
  }
  response.flushHeaders();
  response.write(body.subarray(0, cutAfterBytes), () => response.socket?.destroySoon());
};

type Inside = { app: FastifyInstance; tokens: Tokens; journal: Journal; rules: ReplyRules; closing: AbortSignal };

/**
 * Takes every request before the endpoints do. It records the request, and lets the control rules delay, replace, drop
 * or cut the reply, whichever part of the server made it. The endpoints only get complete requests.
 */
export const createFront = ({ app, tokens, journal, rules, closing }: Inside): RequestListener => {
  const workOff = async (request: IncomingMessage, bytes: Buffer): Promise<Reply> => {
    const { 'transfer-encoding': _chunked, ...headers } = request.headers;
    const reply = await app.inject({
      method: request.method as InjectOptions['method'],
      url: request.url,
      headers: { ...headers, 'content-length': String(bytes.length) },
      payload: bytes,
      remoteAddress: request.socket.remoteAddress,
    });
    const { connection: _connection, 'transfer-encoding': _encoding, ...given } = reply.headers;
    return { status: reply.statusCode, headers: given as Reply['headers'], body: reply.rawPayload };
  };

  const answer = async (request: IncomingMessage, response: ServerResponse) => {
    const { method = 'GET', headers } = request;
    const url = new URL(`http://localhost${request.url}`);
    const isControl = url.pathname.startsWith('/control/');
    const common = isControl ? {} : { ...crossOrigin(headers.origin), 'cache-control': 'no-store' };
    const sendWhole = ({ status, headers: given, body }: Reply, cutAfterBytes?: number | null) =>
      send(response, { status, headers: { ...given, ...common }, body }, cutAfterBytes);

    if (method === 'OPTIONS' && !isControl) {
      request.resume();
      return sendWhole({ status: 204, headers: {}, body: Buffer.alloc(0) });
    }
    const bytes = await readBody(request);
    if (!bytes) return sendWhole(replyBy({ path: '', status: 413 }));
    if (isControl) return sendWhole(await workOff(request, bytes));

    const entry = journal.add({ method, url, headers, bytes, caller: await tokens.caller(headers.authorization) });
    const rule = rules.take(entry);
    const real = !rule || isWorkedOff(rule) ? await workOff(request, bytes) : undefined;
    const reply = rule ? replyBy(rule, real) : real;
    if (rule?.delayMs) await sleep(rule.delayMs, undefined, { signal: closing });
    if (!reply || rule?.drop || response.destroyed) return void request.socket.destroy();
    entry.status = reply.status;
    return sendWhole(reply, rule?.cutAfterBytes);
  };

  return (request, response) => {
    answer(request, response).catch((error) => {
      if (!closing.aborted && !request.errored) console.error(`${request.method} ${request.url}:`, error);
      request.socket.destroy();
    });
  };
};
