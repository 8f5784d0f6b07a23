import assert from 'node:assert/strict';
import { request } from 'node:http';
import { after, before, beforeEach, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

let server: TestServer;
let ann: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
});
beforeEach(() => server.call('/control/reset', { method: 'POST' }));
after(() => server.close());

const PREFERENCES = '/mobileapi/user/preferences';
const DONE = `${PREFERENCES}?component=orvane_onboardingDone`;
const done = (completionTime: string) => server.call(DONE, { body: { completionTime }, token: ann });
const isDone = async () => (await server.call(PREFERENCES, { token: ann })).body.global.orvane_onboardingDone;
const addRule = async (rule: object) => (await server.call('/control/rules', { body: rule })).body.id;
const journal = async (since = 0) => (await server.call(`/control/requests?since=${since}`)).body;

test('the journal tells who asked what, and no secrets', async () => {
  const { next } = await journal();
  await server.signIn('ann');
  await server.call(`${PREFERENCES}?a=1&a=2`, {
    token: ann,
    headers: { 'x-aerowynd-ui': 'Orvane-web 1', 'x-other': '1' },
  });
  await server.call('/mobileapi/user/credentials', {
    token: 'null',
    body: { identifier: 'ann', credentials: 'notam', integration: 'ASA' },
  });
  const checker = (await server.call('/mobileapi/airspace/token', { method: 'POST', token: ann })).body.accessToken;
  await server.call('/checkers/nzl/checker', { body: {}, token: checker });
  await server.call('/graphql', {
    body: { operationName: 'Who', query: 'query Who{findCurrentUser{id}}' },
    token: 'x',
  });
  await server.send('/mobileapi/flightLogs', { body: Buffer.from('12345'), token: ann });
  await server.send(PREFERENCES, { method: 'OPTIONS' });

  const { requests } = await journal(next);
  const [signIn, preferences, credentials, , check, graphql, file] = requests;
  assert.equal(requests.length, 7);
  assert.deepEqual([signIn.body.username, signIn.body.password], ['ann@example.test', '***']);
  assert.deepEqual(preferences.query, { a: ['1', '2'] });
  assert.deepEqual(preferences.headers, {
    'content-type': 'application/json',
    authorization: 'Bearer user:7',
    'x-aerowynd-ui': 'Orvane-web 1',
  });
  assert.deepEqual([preferences.body, preferences.status, preferences.rule], [null, 200, null]);
  assert.deepEqual(credentials.body, { identifier: 'ann', credentials: '***', integration: 'ASA' });
  assert.deepEqual([credentials.headers.authorization, credentials.status], ['Bearer null', 401]);
  assert.equal(check.headers.authorization, 'Bearer checker');
  assert.deepEqual([graphql.operation, graphql.headers.authorization], ['Who', 'Bearer ?']);
  assert.equal(file.body.bytes, 5);
  assert.match(file.body.sha512, /^3627909a29c3138/);
  assert.equal(JSON.stringify(requests).includes(ann), false);
});

test('a rule answers in place of the server, as often as it says, and nothing changes', async () => {
  const id = await addRule({
    method: 'POST',
    path: '/mobileapi/user/*',
    query: { component: 'orvane_onboardingDone' },
    times: 1,
    status: 503,
  });
  assert.deepEqual(await done('2026-01-01T00:00:00Z'), {
    status: 503,
    body: { status: 503, message: 'Service Unavailable' },
  });
  assert.equal(await isDone(), undefined);
  assert.deepEqual(
    (await journal()).requests.map(({ rule, status }: { rule: number; status: number }) => [rule, status]),
    [
      [id, 503],
      [null, 200],
    ],
  );
  assert.equal((await done('2026-01-01T00:00:00Z')).status, 200);
  assert.deepEqual(await isDone(), { completionTime: '2026-01-01T00:00:00Z' });
});

test('rules choose by path, query and operation, the oldest first', async () => {
  await addRule({ path: '/mobileapi/**', query: { organisationId: null, page: '2' }, status: 500 });
  await addRule({ path: '/graphql', operation: 'Slow', status: 504 });
  await addRule({ path: '/mobileapi/user/preferences', status: 502, body: null, headers: { 'X-Odd': 'yes' } });
  await addRule({ path: '/mobileapi/user/preferences', status: 501 });
  const status = async (path: string, body?: object) => (await server.call(path, { body, token: ann })).status;
  assert.equal(await status('/mobileapi/user/notifications?page=2'), 500);
  assert.equal(await status('/mobileapi/user/notifications?page=2&organisationId=12'), 200);
  assert.equal(await status('/graphql', { operationName: 'Slow', query: 'query Slow{findCurrentUser{id}}' }), 504);
  assert.equal(await status('/graphql', { query: '{findCurrentUser{id}}' }), 200);
  const bare = await server.send(PREFERENCES, { token: ann });
  assert.deepEqual([bare.status, await bare.text(), bare.headers.get('x-odd')], [502, '', 'yes']);
  await server.call('/control/rules', { method: 'DELETE' });
  assert.equal(await status(PREFERENCES), 200);
});

test('a reply is lost after the work was done, or before', async () => {
  await addRule({ method: 'POST', path: PREFERENCES, times: 1, applyFirst: true, drop: true });
  await assert.rejects(done('2026-01-01T00:00:00Z'));
  assert.deepEqual(await isDone(), { completionTime: '2026-01-01T00:00:00Z' });
  assert.equal((await journal()).requests[0].status, null);

  await addRule({ method: 'POST', path: PREFERENCES, times: 1, drop: true });
  await assert.rejects(done('2026-02-02T00:00:00Z'));
  assert.deepEqual(await isDone(), { completionTime: '2026-01-01T00:00:00Z' });
});

test('a reply comes late or breaks off', async () => {
  await addRule({ path: PREFERENCES, times: 1, delayMs: 200 });
  const before = Date.now();
  const late = server.call(PREFERENCES, { token: ann });
  let entry = (await journal()).requests[0];
  while (!entry) entry = (await journal()).requests[0];
  assert.equal(entry.status, null);
  assert.equal((await late).status, 200);
  assert.ok(Date.now() - before >= 200);

  await addRule({ path: '/releases/*', cutAfterBytes: 100 });
  const { body: releases } = await server.call('/publicapi/orvaneReleases');
  const broken = await new Promise<{ length: string | undefined; received: number }>((resolve, reject) => {
    request(releases[0].download, (reply) => {
      let received = 0;
      reply.on('data', (chunk) => {
        received += chunk.length;
      });
      reply.on('error', () => resolve({ length: reply.headers['content-length'], received }));
      reply.on('end', () => reject(new Error('The file came whole.')));
    }).end();
  });
  assert.ok(Number(broken.length) > 100);
  assert.equal(broken.received, 100);
});

test('tokens are revoked and shortened, and a reset leaves them', async () => {
  const old = await server.signIn('ben');
  await server.call('/control/session', { body: { revokeAccess: true, accessTokenSeconds: 60 } });
  assert.equal((await server.call(PREFERENCES, { token: old.access_token })).status, 401);
  const short = await server.signIn('ben');
  assert.equal(short.expires_in, 60);
  assert.equal((await server.call(PREFERENCES, { token: short.access_token })).status, 200);
  await server.call('/control/session', { body: { revokeRefresh: true } });
  const refresh = (refresh_token: string) =>
    server.call('/sso/protocol/openid-connect/token', {
      body: new URLSearchParams({ client_id: 'aerowynd-orvane', grant_type: 'refresh_token', refresh_token }),
    });
  assert.equal((await refresh(old.refresh_token)).body.error, 'invalid_grant');

  await server.call('/control/reset', { method: 'POST' });
  const fresh = await server.signIn('ann');
  assert.equal(fresh.expires_in, 900);
  await server.call('/control/reset', { method: 'POST' });
  assert.equal((await server.call(PREFERENCES, { token: fresh.access_token })).status, 200);
  ann = fresh.access_token;
});

test('only programs on this machine reach the control interface', async () => {
  const status = (headers: { [name: string]: string }, path = '/control/requests') =>
    new Promise<number | undefined>((resolve, reject) => {
      request(server.url + path, { headers }, (reply) => resolve(reply.resume().statusCode))
        .on('error', reject)
        .end();
    });
  assert.equal(await status({}), 200);
  assert.equal(await status({ origin: server.url }), 403);
  assert.equal(await status({ origin: server.url }, '/%63ontrol/requests'), 403);
  assert.equal(await status({ host: 'rebound.example' }), 403);
  assert.equal((await server.call('/control/rules', { body: { path: 5 } })).status, 400);
  assert.equal((await server.call('/control/rules', { body: { path: '/', status: 99 } })).status, 400);
});
