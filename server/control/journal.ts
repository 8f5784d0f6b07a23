import { createHash } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';
import type { Caller } from '../context';
import { parseBody } from '../requestBody';

export type Entry = {
  n: number;
  time: string;
  method: string;
  path: string;
  query: { [key: string]: string[] };
  /** GraphQL only. */
  operation?: string;
  headers: { [name: string]: string };
  body: unknown;
  /** Null while unanswered, or when the connection was dropped. */
  status: number | null;
  rule: number | null;
};
export type Journal = ReturnType<typeof createJournal>;

const MAX_ENTRIES = 10_000;
const MAX_BYTES = 100_000_000;
const HEADERS = /^(content-type|authorization|x-aerowynd-ui|cache-control|x-ms-meta-.+)$/;
const SECRET = /token|^(password|credentials|code_verifier|kcRefresh)$/i;

type IsSecret = (key: string) => boolean;

const withoutSecrets = (value: unknown, isSecret: IsSecret): unknown => {
  if (Array.isArray(value)) return value.map((item) => withoutSecrets(item, isSecret));
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [
      key,
      isSecret(key) && item !== null && typeof item !== 'boolean' ? '***' : withoutSecrets(item, isSecret),
    ]),
  );
};

type Body = { body: unknown /** The bytes that the body takes in memory. */; size: number };

const bodyFor = (method: string, path: string, contentType: string | undefined, bytes: Buffer): Body => {
  const size = bytes.length;
  try {
    const body = parseBody(method, path, contentType, bytes);
    if (!Buffer.isBuffer(body)) return { body, size };
    return { body: { bytes: size, sha512: createHash('sha512').update(body).digest('hex') }, size: 0 };
  } catch {
    return { body: bytes.toString('utf8'), size };
  }
};

const callerText = (authorization: string, caller: Caller | undefined): string => {
  if (!caller) return authorization === 'Bearer null' ? authorization : 'Bearer ?';
  if ('userId' in caller) return `Bearer user:${caller.userId}`;
  return caller.missionId === undefined ? 'Bearer checker' : `Bearer checker:${caller.missionId}`;
};

type Request = { method: string; url: URL; headers: IncomingHttpHeaders; bytes: Buffer; caller: Caller | undefined };

/** Records requests and replies, without secrets. The oldest entries are removed when there are too many. */
export const createJournal = () => {
  let entries: { entry: Entry; size: number }[] = [];
  let last = 0;
  let size = 0;

  return {
    add: ({ method, url, headers, bytes, caller }: Request): Entry => {
      const path = url.pathname;
      const isSecret: IsSecret = (key) => SECRET.test(key) || (key === 'code' && path.startsWith('/sso/'));
      const { body, size: kept } = bodyFor(method, path, headers['content-type'], bytes);
      const query: Entry['query'] = {};
      for (const key of new Set(url.searchParams.keys())) {
        query[key] = url.searchParams.getAll(key).map((value) => (isSecret(key) ? '***' : value));
      }
      last += 1;
      const entry: Entry = {
        n: last,
        time: new Date().toISOString(),
        method,
        path,
        query,
        headers: Object.fromEntries(
          Object.entries(headers)
            .filter(([name]) => HEADERS.test(name))
            .map(([name, value]) => [
              name,
              name === 'authorization' ? callerText(String(value), caller) : String(value),
            ]),
        ),
        body: withoutSecrets(body, isSecret),
        status: null,
        rule: null,
      };
      const operation = path === '/graphql' && (body as { operationName?: unknown } | null)?.operationName;
      if (typeof operation === 'string') entry.operation = operation;

      entries.push({ entry, size: kept });
      size += kept;
      while (entries.length > MAX_ENTRIES || (size > MAX_BYTES && entries.length > 1)) {
        size -= entries.shift()?.size ?? 0;
      }
      return entry;
    },
    since: (n: number) => ({
      next: last,
      requests: entries.map(({ entry }) => entry).filter((entry) => entry.n > n),
    }),
    clear: () => {
      entries = [];
      size = 0;
    },
  };
};
