import type { FastifyInstance } from 'fastify';
import { anyRecord, record, text } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { help } from '../demo/help';
import { logins } from '../demo/people';
import { releases } from '../demo/releases';
import { idOf, numberIn, textIn } from '../query';
import type { Organisation } from '../types';
import { type OrganisationRecord, organisationsOf, type UserState, type World } from '../world';
import type { WithId } from './missions';

const credentials = record({ identifier: text, credentials: text, integration: text }, 'identifier', 'credentials');
const pushToken = record({ token: text }, 'token');
const RELEASE_BYTES = 256 * 1024;

export const stateOf = (world: World, userId: number): UserState => {
  const state = world.users[userId];
  if (!state) throw new Refusal(404, 'There is no such user.');
  return state;
};

/** The part of an organisation that the app gets here. It fetches the rest elsewhere. */
export const organisationOf = (organisation: OrganisationRecord, userId: number): Organisation => {
  const { id, name, timeZone, personalOrganisation, setup, featureFlags, activeJurisdictions } = organisation;
  const { settings, unitsPreferences, members } = organisation;
  const { owner = false, permissions = [], roles = [] } = members[userId] ?? {};
  const itself = { id, name, timeZone, personalOrganisation, setup, featureFlags, activeJurisdictions };
  return { ...itself, settings, unitsPreferences, owner, permissions, roles };
};

export const user = (app: FastifyInstance, context: Context): void => {
  app.get('/mobileapi/user/preferences', async (request) => ({
    global: stateOf(context.world, userOf(request)).preferences,
  }));
  app.post('/mobileapi/user/preferences', async (request) => {
    const component = textIn(request.query, 'component');
    if (!component) throw new Refusal(400, '"component" is missing.', { fields: { component: { code: 'NotNull' } } });
    stateOf(context.world, userOf(request)).preferences[component] = anyRecord(request.body, '');
    return {};
  });

  app.post('/mobileapi/user/credentials', async (request) => {
    const given = credentials(request.body, '');
    const userId = userOf(request);
    const right = logins.find(({ id }) => id === userId)?.notamLogin;
    if (!right || right.identifier !== given.identifier || right.credentials !== given.credentials) {
      throw new Refusal(400, 'The NOTAM service does not accept this login.', { code: 'WRONG_CREDENTIALS' });
    }
    stateOf(context.world, userId).notamCredentialsConfigured = true;
    return {};
  });

  app.get('/mobileapi/user/authorities', async (request) => context.world.licences[userOf(request)] ?? []);
  app.get('/mobileapi/user/organisations', async (request) => {
    const userId = userOf(request);
    return organisationsOf(context.world, userId).map((organisation) => organisationOf(organisation, userId));
  });
  app.get('/mobileapi/enhancedHelp', async () => help);

  app.post('/mobileapi/user/pushNotifications', async (request) => {
    const { token } = pushToken(request.body, '');
    const { pushTokens } = stateOf(context.world, userOf(request));
    if (!pushTokens.includes(token)) pushTokens.push(token);
    return {};
  });
  app.delete<{ Params: { token: string } }>('/mobileapi/user/pushNotifications/:token', async (request) => {
    const state = stateOf(context.world, userOf(request));
    state.pushTokens = state.pushTokens.filter((token) => token !== request.params.token);
    return {};
  });

  app.get('/mobileapi/user/notifications', async (request) => {
    const userId = userOf(request);
    const { query } = request;
    const organisation = numberIn(query, 'organisationId');
    const size = numberIn(query, 'pageSize') || 10;
    const first = (numberIn(query, 'page') ?? 0) * size;
    const results = context.world.notifications
      .filter((one) => one.userId === userId && (organisation === undefined || one.organisationId === organisation))
      .sort((a, b) => Date.parse(b.timestamp) - Date.parse(a.timestamp))
      .slice(first, first + size)
      .map(({ userId: _user, organisationId: _organisation, ...notification }) => notification);
    return { results };
  });
  app.post<WithId>('/mobileapi/user/notifications/:id', async (request) => {
    const id = idOf(request.params.id);
    const found = context.world.notifications.find((one) => one.id === id && one.userId === userOf(request));
    if (!found) throw new Refusal(404, 'There is no such notification.');
    found.read = true;
    return {};
  });

  app.put('/mobileapi/debug/*', async () => ({}));
  app.get('/reachable', async (_request, reply) => reply.code(204).send());
  app.get('/publicapi/status', async () => ({
    timestamp: new Date().toISOString(),
    version: '1.0.0',
    componentVersionMap: { 'airspace-checker-service': '1.0.0' },
  }));
  app.get('/publicapi/orvaneReleases', async () =>
    releases.map((release) => ({ ...release, download: context.publicUrl + release.download })),
  );
  app.get<{ Params: { file: string } }>('/releases/:file', async ({ params }, reply) => {
    if (!releases.some(({ download }) => download === `/releases/${params.file}`))
      throw new Refusal(404, 'There is no such release.');
    return reply.type('application/vnd.android.package-archive').send(Buffer.alloc(RELEASE_BYTES, 'Orvane demo '));
  });
};
