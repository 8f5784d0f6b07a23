import type { FastifyInstance, FastifyReply } from 'fastify';
import { buildSchema, type ExecutionResult, graphql as execute, GraphQLError } from 'graphql';
import { anyRecord, flag, number, record, text, time } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { userJurisdictions } from '../demo/jurisdictions';
import { logins } from '../demo/people';
import { boundsOf, touch } from '../geometry';
import { graphqlSchema } from '../graphqlSchema';
import { geometry } from '../rules/commands';
import { noticeFor, overlaps } from '../rules/notices';
import type { CurrentUser } from '../types';
import { type NoticeRecord, organisationFor } from '../world';
import { stateOf } from './user';

const schema = buildSchema(graphqlSchema);
const question = record({ query: text, operationName: text, variables: anyRecord }, 'query');

const criteria = record(
  {
    organisationId: number,
    searchArea: geometry,
    time: record({ start: time, end: time }),
    includeNoLocation: flag,
  },
  'organisationId',
);
type Criteria = ReturnType<typeof criteria>;

const isWanted = (notice: NoticeRecord, wanted: Criteria): boolean => {
  const { organisationId, searchArea, includeNoLocation } = wanted;
  if (notice.organisationId !== organisationId || notice.status === 'CANCELLED') return false;
  const bounds = boundsOf((notice.location ?? []).map((feature) => feature.geometry));
  if (!bounds && (searchArea || wanted.time) && !includeNoLocation) return false;
  const area = searchArea && boundsOf([searchArea]);
  if (bounds && area && !touch(bounds, area)) return false;
  return overlaps(notice, wanted.time?.start ?? notice.startTime, wanted.time?.end ?? notice.startTime);
};

type OfOrganisation = { organisationId: number | string };

/**
 * Sends the result. If there are errors, the reply has the HTTP status of the first one, and the platform's own error
 * body around the usual list.
 */
const answer = (reply: FastifyReply, { data, errors }: ExecutionResult) => {
  const [first] = errors ?? [];
  if (!first) return reply.send({ data });
  const { originalError: cause, message } = first;
  const refusal = cause instanceof Refusal ? cause : undefined;
  const status = refusal?.status ?? (cause && !(cause instanceof GraphQLError) ? 500 : 400);
  if (status === 500) console.error(cause);
  return reply.code(status).send({ ...refusal?.details, status, message, errors, ...(data && { data }) });
};

export const graphql = (app: FastifyInstance, context: Context): void => {
  // the id may be a text, because GraphQL's `Long` allows that
  const viewed = (userId: number, { organisationId }: OfOrganisation) =>
    organisationFor(context.world, userId, Number(organisationId), 'ORGANISATION_VIEW');

  const resolvers = (userId: number) => ({
    findCurrentUser: (): CurrentUser => {
      const login = logins.find(({ id }) => id === userId);
      if (!login) throw new Refusal(404, 'There is no such user.');
      const { username, password: _password, notamLogin: _notamLogin, ...itself } = login;
      const { notamCredentialsConfigured: credentialsConfigured } = stateOf(context.world, userId);
      return {
        ...itself,
        email: username,
        activeJurisdictions: userJurisdictions.map(({ notamIntegration: integration, ...jurisdiction }) => ({
          ...jurisdiction,
          notamAccess: {
            available: integration !== null,
            integration,
            credentialsConfigured: integration !== null && credentialsConfigured,
          },
        })),
      };
    },
    findWorkgroups: (given: OfOrganisation) => viewed(userId, given).workgroups,
    findProjects: (given: OfOrganisation) => viewed(userId, given).projects,
    findMissionObjectives: (given: OfOrganisation) => viewed(userId, given).missionObjectives,
    findNotices: (given: { criteria: unknown; page?: number | null; pageSize?: number | null }) => {
      const wanted = criteria(given.criteria, 'criteria');
      organisationFor(context.world, userId, wanted.organisationId);
      const found = context.world.notices.filter((notice) => isWanted(notice, wanted)).sort((a, b) => a.id - b.id);
      const size = given.pageSize || 10;
      const first = (given.page ?? 0) * size;
      const results = found.slice(first, first + size).map((notice) => noticeFor(notice, userId));
      return { count: found.length, results };
    },
  });

  app.post('/graphql', async (request, reply) => {
    const { query, operationName, variables } = question(request.body, '');
    const rootValue = resolvers(userOf(request));
    return answer(reply, await execute({ schema, source: query, rootValue, operationName, variableValues: variables }));
  });
};
