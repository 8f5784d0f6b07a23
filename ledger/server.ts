// The demo server in the same process, the phones' connections to it, and the clock that they all share.

import { setImmediate as nextTurn } from 'node:timers/promises';
import { createServer } from '../server/app';

export const ANN = 7;
export const BEN = 8;
/** The people who can sign in here. */
export const people = {
  [ANN]: { id: ANN, firstName: 'Ann', lastName: 'Lee' },
  [BEN]: { id: BEN, firstName: 'Ben', lastName: 'Cole' },
};
export type UserId = keyof typeof people;

// The walks skip the sign-in pages. A token is the number of its person.
jest.mock('../server/signOn/tokens', () => ({
  newSignOnState: () => ({}),
  createTokens: () => ({
    state: {},
    caller: async (authorization = '') => ({ userId: Number(authorization.replace('Bearer ', '')) }),
    issueChecker: async (userId: number) => String(userId),
  }),
}));

const realFetch = globalThis.fetch;
let url = '';
let underWay = 0;

type Line = {
  isOnline: boolean;
  /** The delay of each request and each reply in milliseconds. */
  lag: number;
  /** Whether the reply to the next request gets lost. The request still reaches the server. */
  isReplyLost: boolean;
};
/** The connections, by the address at which a phone knows the server. */
const lines = new Map<string, Line>();

export const createLine = (address: string) => {
  const line = { isOnline: false, lag: 0, isReplyLost: false };
  lines.set(address, line);
  return line;
};

const travel = async ({ isOnline, lag }: Line) => {
  if (!isOnline) throw new TypeError('fetch failed');
  if (!lag) return;
  underWay -= 1; // so that the clock can go on
  await new Promise((arrive) => setTimeout(arrive, lag));
  underWay += 1;
};

/** Sends requests to the demo server, whatever address the app was built for. */
const serve: typeof fetch = async (address, request) => {
  const { origin, pathname, search } = new URL(String(address));
  const line = lines.get(origin) ?? { isOnline: true, lag: 0, isReplyLost: false };
  underWay += 1;
  try {
    await travel(line);
    const reply = await realFetch(url + pathname + search, { ...request, signal: undefined });
    const body = await reply.arrayBuffer();
    await travel(line);
    if (line.isReplyLost && /^(PUT|POST)$/.test(request?.method ?? '')) {
      line.isReplyLost = false;
      throw new TypeError('fetch failed');
    }
    if (!line.isOnline) throw new TypeError('fetch failed');
    const { status, headers } = reply;
    return new Response([204, 304].includes(status) ? null : body, { status, headers });
  } finally {
    underWay -= 1;
  }
};

/** Calls the demo server's control interface. */
export const control = async (method: string, path: string, body?: object) => {
  const headers: HeadersInit = body ? { 'content-type': 'application/json' } : {};
  const reply = await realFetch(`${url}/control/${path}`, { method, headers, body: body && JSON.stringify(body) });
  if (!reply.ok) throw new Error(`${method} ${path}: ${reply.status} ${await reply.text()}`);
  return reply.json();
};

/** Waits until nothing is left to do that needs no time. */
const settle = async () => {
  for (let idle = 0; idle < 25; idle = underWay > 0 ? 0 : idle + 1) await nextTurn();
};

export const pass = async (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 100) {
    await settle();
    jest.advanceTimersByTime(100);
  }
  await settle();
};

/** Resets the server to the original demo data. Phones of an earlier walk lose their connection. */
export const renew = async () => {
  jest.useFakeTimers({ now: Date.now(), doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  if (!url) url = (await createServer({ port: 0 })).url;
  globalThis.fetch = serve;
  for (const line of lines.values()) Object.assign(line, { isOnline: false, lag: 0, isReplyLost: false });
  await control('POST', 'reset');
  for (const id of [ANN, BEN]) await control('PATCH', `users/${id}`, { onboardingDone: true });
};
