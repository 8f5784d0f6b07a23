import { STATUS_CODES } from 'node:http';
import type { Entry } from './journal';

/** How to answer certain requests instead of sending the true reply, or how to send that badly. */
export type ReplyRule = {
  /** "*" stands for one segment, a last "**" for any rest. */
  path: string;
  method?: string | null;
  operation?: string | null;
  /** Pairs that the query must hold; null means that the key must be missing. */
  query?: { [key: string]: string | null } | null;
  times?: number | null;
  delayMs?: number | null;
  status?: number | null;
  body?: unknown;
  headers?: { [name: string]: string } | null;
  drop?: boolean | null;
  cutAfterBytes?: number | null;
  applyFirst?: boolean | null;
};
export type Reply = { status: number; headers: { [name: string]: string | string[] }; body: Buffer };
export type ReplyRules = ReturnType<typeof createReplyRules>;

const matchesPath = (pattern: string, path: string): boolean => {
  const wanted = pattern.split('/');
  const given = path.split('/');
  const open = wanted.at(-1) === '**';
  if (open) wanted.pop();
  if (open ? given.length < wanted.length : given.length !== wanted.length) return false;
  return wanted.every((segment, i) => segment === '*' || segment === given[i]);
};

const matches = (rule: ReplyRule, { method, path, operation, query }: Entry): boolean =>
  (!rule.method || rule.method.toUpperCase() === method) &&
  (!rule.operation || rule.operation === operation) &&
  matchesPath(rule.path, path) &&
  Object.entries(rule.query ?? {}).every(([key, value]) =>
    value === null ? !query[key] : query[key]?.includes(value),
  );

export const createReplyRules = () => {
  let rules: { id: number; rule: ReplyRule; left: number }[] = [];
  let lastId = 0;

  return {
    add: (rule: ReplyRule): number => {
      lastId += 1;
      rules.push({ id: lastId, rule, left: rule.times ?? Infinity });
      return lastId;
    },
    clear: () => {
      rules = [];
    },
    /** Finds the oldest rule that fits and may still be used, and counts this use. */
    take: (entry: Entry): ReplyRule | undefined => {
      const found = rules.find(({ rule, left }) => left > 0 && matches(rule, entry));
      if (!found) return undefined;
      found.left -= 1;
      entry.rule = found.id;
      return found.rule;
    },
  };
};

/** Whether the request has its effect before the rule answers. */
export const isWorkedOff = (rule: ReplyRule): boolean =>
  Boolean(rule.applyFirst) || (typeof rule.status !== 'number' && !rule.drop);

const bodyOf = (status: number, body: unknown): { type: string; bytes: Buffer } => {
  if (body === null) return { type: 'application/json', bytes: Buffer.alloc(0) };
  if (typeof body === 'string') return { type: 'text/plain; charset=utf-8', bytes: Buffer.from(body) };
  const given = body ?? { status, message: STATUS_CODES[status] ?? 'No reason given' };
  return { type: 'application/json', bytes: Buffer.from(JSON.stringify(given)) };
};

export const replyBy = (rule: ReplyRule, real?: Reply): Reply => {
  const status = rule.status ?? real?.status ?? 200;
  const extra = Object.fromEntries(
    Object.entries(rule.headers ?? {}).map(([name, value]) => [name.toLowerCase(), value]),
  );
  if (real && typeof rule.status !== 'number' && rule.body === undefined) {
    return { ...real, headers: { ...real.headers, ...extra } };
  }
  const { type, bytes } = bodyOf(status, rule.body);
  return { status, headers: { 'content-type': type, ...extra }, body: bytes };
};
