import type { FastifyInstance, FastifyRequest } from 'fastify';
import { anything, flag, mapOf, nullable, number, record, text } from '../body';
import { type Context, Refusal } from '../context';
import type { Journal } from '../control/journal';
import type { ReplyRule, ReplyRules } from '../control/replyRules';
import { demoWorld } from '../demo/world';
import { numberIn } from '../query';
import { newSignOnState, type Tokens } from '../signOn/tokens';

const LOOPBACK = /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/;
const OWN_HOST = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/i;

/**
 * Refuses web pages and other machines. Browsers send `Origin`, and `Host` reveals a page whose address points to this
 * machine.
 */
export const guardControl = ({ ip, headers }: FastifyRequest): void => {
  if (!LOOPBACK.test(ip) || !OWN_HOST.test(headers.host ?? '') || headers.origin !== undefined) {
    throw new Refusal(403, 'The control interface answers programs on this machine only.');
  }
};

const extras = record({ extraOrganisations: number, extraMissions: number, extraNotifications: number });
const session = record({ accessTokenSeconds: number, revokeAccess: flag, revokeRefresh: flag });
const replyRule = record(
  {
    path: text,
    method: text,
    operation: text,
    query: mapOf(nullable(text)),
    times: number,
    delayMs: number,
    status: number,
    body: anything,
    headers: mapOf(text),
    drop: flag,
    cutAfterBytes: number,
    applyFirst: flag,
  },
  'path',
);

type Inside = { tokens: Tokens; journal: Journal; rules: ReplyRules };

export const control =
  ({ tokens, journal, rules }: Inside) =>
  (app: FastifyInstance, context: Context): void => {
    app.post('/control/reset', async ({ body }) => {
      const { extraOrganisations, extraMissions, extraNotifications } = extras(body ?? {}, '');
      context.world = demoWorld(new Date(), {
        extraOrganisations: extraOrganisations ?? 0,
        extraMissions: extraMissions ?? 0,
        extraNotifications: extraNotifications ?? 0,
      });
      journal.clear();
      rules.clear();
      tokens.state.accessTokenSeconds = newSignOnState().accessTokenSeconds;
      return {};
    });

    app.get('/control/requests', async ({ query }) => journal.since(numberIn(query, 'since') ?? 0));

    app.post('/control/rules', async ({ body }) => {
      const rule: ReplyRule = replyRule(body, '');
      const { status } = rule;
      if (typeof status === 'number' && !(Number.isInteger(status) && status >= 200 && status <= 599)) {
        throw new Refusal(400, '"status" must be a whole number from 200 to 599.', {
          fields: { status: { code: 'Invalid' } },
        });
      }
      return { id: rules.add(rule) };
    });
    app.delete('/control/rules', async () => {
      rules.clear();
      return {};
    });

    app.post('/control/session', async ({ body }) => {
      const { accessTokenSeconds, revokeAccess, revokeRefresh } = session(body ?? {}, '');
      if (typeof accessTokenSeconds === 'number') tokens.state.accessTokenSeconds = accessTokenSeconds;
      if (revokeAccess) tokens.revokeAccess();
      if (revokeRefresh) tokens.revokeRefresh();
      return {};
    });
  };
