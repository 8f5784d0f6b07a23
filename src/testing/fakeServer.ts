import { AxiosError, CanceledError } from 'axios';
import { delay } from 'es-toolkit';
import { apiClient, registersClient } from '@/api/client';
import { BASE_URL } from '@/core/config';

/** One request, as the platform got it. */
export type ServerCall = {
  /** "GET /mobileapi/user/missions/12" or "QUERY findNotices". */
  name: string;
  /** The parts of the path that the route's stars stand for. */
  parts: string[];
  query: URLSearchParams;
  /** The body; of a GraphQL query its variables. */
  body: unknown;
  /** Set for file transfers only. */
  headers?: Headers;
  /** How it ended; absent while it is open. */
  end?: number | 'lost' | 'aborted';
  /** When the device got the reply. */
  endTime?: number;
};

class Failure {
  constructor(
    readonly status?: number,
    readonly body?: unknown,
  ) {}
}

/** An answer with a failure status; `more` goes into its body. */
export const refusal = (status: number, message = 'Refused', more: object = {}) =>
  new Failure(status, { status, message, ...more });
/** A failure status from something between the device and the platform. */
export const proxyRefusal = (status: number) => new Failure(status, '<html>Forbidden</html>');
/** Success without a body. */
export const noContent = new Failure(204);
/** The connection breaks before the reply. */
export const lostReply = new Failure();
/** The request stays open until the app gives it up. */
export const silence = () => new Promise<never>(() => {});

type Handler = (call: ServerCall) => unknown;
/** The reply's body, one of the failures above, or a function that returns one of these. */
type Answer = object | null | Handler;

const replyTo = async (answer: Answer, call: ServerCall): Promise<unknown> =>
  typeof answer === 'function' ? (answer as Handler)(call) : answer;

/** Gives the answer after this time, as it is by then. */
export const after = (milliseconds: number, answer: Answer) => async (call: ServerCall) => {
  await delay(milliseconds);
  return replyTo(answer, call);
};

/** Copies a value as the network would, so that a reply shares no object with the test or the store. */
const carried = (value: unknown): unknown => (value === undefined ? null : JSON.parse(JSON.stringify(value)));
const read = (body: unknown) => (typeof body === 'string' ? JSON.parse(body) : (body ?? null));

const toPattern = (route: string) => new RegExp(`^${route.replace(/[.$]/g, '\\$&').replaceAll('*', '([^/]+)')}$`);

/**
 * Takes the platform's place behind the HTTP clients. A request without a route gets a 404. A route is a method with a
 * path, in which a star stands for one segment, or "QUERY" with the operation's name; the newest that fits answers.
 */
export const startFakeServer = (answers: { [route: string]: Answer } = {}) => {
  const routes: { pattern: RegExp; answer: Answer; times: number }[] = [];
  const calls: ServerCall[] = [];

  const serve = async (call: ServerCall, signal?: AbortSignal): Promise<{ status: number; body: unknown }> => {
    calls.push(call);
    const route = routes.findLast(({ pattern, times }) => times > 0 && pattern.test(call.name));
    if (route) {
      route.times -= 1;
      call.parts = route.pattern.exec(call.name)?.slice(1) ?? [];
    }
    const given = new Promise<'aborted'>((resolve) => {
      if (signal?.aborted) resolve('aborted');
      signal?.addEventListener('abort', () => resolve('aborted'));
    });
    const reply = await Promise.race([given, replyTo(route ? route.answer : refusal(404, 'No such route'), call)]);
    if (reply === 'aborted') {
      call.end = 'aborted';
      throw new CanceledError();
    }
    const { status, body } = reply instanceof Failure ? reply : { status: 200, body: reply };
    Object.assign(call, { end: status ?? 'lost', endTime: Date.now() });
    if (!status) throw new AxiosError('Network Error', AxiosError.ERR_NETWORK, undefined, {});
    return { status, body: carried(body) };
  };

  apiClient.defaults.adapter = async (config) => {
    const { pathname, searchParams } = new URL(apiClient.getUri(config), BASE_URL);
    const name = `${config.method?.toUpperCase()} ${pathname}`;
    const call = { name, parts: [], query: searchParams, body: read(config.data) };
    const { status, body } = await serve(call, config.signal as AbortSignal);
    const response = { status, statusText: '', data: body, headers: {}, config };
    if (status < 400) return response;
    throw new AxiosError(`Request failed with status code ${status}`, undefined, config, {}, response);
  };
  registersClient.defaults.adapter = apiClient.defaults.adapter;

  /** Plays the transfer of a file. Its content travels as a text, and so does a reply that is one. */
  const transfer = async ({ pathname, searchParams }: URL, { method = 'GET', headers, body, signal }: RequestInit) => {
    const file = body ? new TextDecoder().decode(body as ArrayBuffer) : null;
    const call = { name: `${method} ${pathname}`, parts: [], query: searchParams, body: file };
    const reply = await serve({ ...call, headers: new Headers(headers) }, signal ?? undefined);
    const text = typeof reply.body === 'string' ? reply.body : JSON.stringify(reply.body);
    const type = text.startsWith('<') ? 'text/html' : 'application/octet-stream';
    return new Response(reply.status === 204 ? null : text, {
      status: reply.status,
      headers: { 'Content-Type': type },
    });
  };

  globalThis.fetch = async (address, request = {}) => {
    if (/\/(attachments|flightLogs)/.test(String(address))) return transfer(new URL(String(address)), request);
    const { body, signal } = request;
    const { operationName, variables } = read(body) ?? {};
    if (!operationName) throw new TypeError(`Nothing answers at ${address}`);
    const call = { name: `QUERY ${operationName}`, parts: [], query: new URLSearchParams(), body: variables };
    const reply = await serve(call, signal ?? undefined);
    const content = reply.status < 400 ? { data: reply.body } : reply.body;
    return new Response(JSON.stringify(content), {
      status: reply.status,
      headers: { 'Content-Type': 'application/json' },
    });
  };

  const server = {
    /** All requests, the oldest first. */
    calls,
    /** The names of the calls that hold `part`, to compare with what is expected. */
    asked: (part = '') => calls.map(({ name }) => name).filter((name) => name.includes(part)),
    /** Answers a route from now on, or only so many `times`. */
    on: (route: string, answer: Answer, times = Number.POSITIVE_INFINITY) => {
      routes.push({ pattern: toPattern(route), answer, times });
      return server;
    },
  };
  for (const [route, answer] of Object.entries(answers)) server.on(route, answer);
  return server;
};
