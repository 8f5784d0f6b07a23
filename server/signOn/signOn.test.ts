import assert from 'node:assert/strict';
import { createHash, randomBytes } from 'node:crypto';
import { after, before, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

let server: TestServer;
before(async () => {
  server = await startTestServer();
});
after(() => server.close());

const SSO = '/sso/protocol/openid-connect';
const REDIRECT = 'orvane:/callback';
const verifier = randomBytes(32).toString('base64url');

const authPath = (more: { [key: string]: string } = {}) =>
  `${SSO}/auth?${new URLSearchParams({
    client_id: 'aerowynd-orvane',
    redirect_uri: REDIRECT,
    response_type: 'code',
    scope: 'openid profile email offline_access',
    state: 'abc',
    nonce: 'n-1',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
    ...more,
  })}`;
const token = (form: { [key: string]: string }) =>
  server.call(`${SSO}/token`, { body: new URLSearchParams({ client_id: 'aerowynd-orvane', ...form }) });
const refresh = (refreshToken: string) => token({ grant_type: 'refresh_token', refresh_token: refreshToken });
const claims = (jwt: string) => JSON.parse(Buffer.from(jwt.split('.')[1] ?? '', 'base64url').toString());

test('the addresses are found by discovery and begin with the public one', async () => {
  const { body } = await server.call('/sso/.well-known/openid-configuration', { headers: { host: 'elsewhere:1' } });
  assert.equal(body.issuer, `${server.url}/sso`);
  for (const [key, path] of [
    ['authorization_endpoint', 'auth'],
    ['token_endpoint', 'token'],
    ['jwks_uri', 'certs'],
    ['userinfo_endpoint', 'userinfo'],
    ['end_session_endpoint', 'logout'],
  ] as const) {
    assert.equal(body[key], `${server.url}${SSO}/${path}`);
  }
  const { body: keys } = await server.call(`${SSO}/certs`);
  assert.equal(keys.keys.length, 1);
  assert.equal(keys.keys[0].d, undefined);
});

test('a person signs in on the page, and the code is good for one exchange by who asked for it', async () => {
  const shown = await server.send(authPath());
  assert.equal(shown.status, 200);
  assert.equal(shown.headers.get('set-cookie'), null);
  assert.match(await shown.text(), /name="username".*name="password".*>Sign in<.*>Cancel</s);

  const wrong = await server.send(authPath(), {
    body: new URLSearchParams({ username: 'ann@example.test', password: 'x' }),
  });
  assert.equal(wrong.status, 200);
  assert.match(await wrong.text(), /role="alert"/);

  const form = new URLSearchParams({ username: 'ann@example.test', password: 'ann' });
  const right = await server.send(authPath(), { body: form });
  assert.equal(right.status, 302);
  const address = new URL(right.headers.get('location') ?? '');
  assert.equal(`${address.protocol}${address.pathname}`, REDIRECT);
  assert.equal(address.searchParams.get('state'), 'abc');

  const code = address.searchParams.get('code') ?? '';
  const exchange = { grant_type: 'authorization_code', code, redirect_uri: REDIRECT };
  assert.equal(
    (await token({ ...exchange, code_verifier: randomBytes(32).toString('base64url') })).body.error,
    'invalid_grant',
  );
  const { status, body } = await token({ ...exchange, code_verifier: verifier });
  assert.equal(status, 200);
  assert.deepEqual([body.token_type, body.expires_in], ['Bearer', 900]);
  assert.deepEqual([claims(body.access_token).sub, claims(body.id_token).nonce], ['7', 'n-1']);
  assert.deepEqual((await server.call(`${SSO}/userinfo`, { token: body.access_token })).body, {
    sub: '7',
    name: 'Ann Lee',
    email: 'ann@example.test',
  });
  assert.equal((await token({ ...exchange, code_verifier: verifier })).status, 400);
});

test('cancelling returns to the app', async () => {
  const reply = await server.send(authPath(), { body: new URLSearchParams({ cancel: 'true' }) });
  assert.equal(reply.status, 302);
  const query = new URL(reply.headers.get('location') ?? '').searchParams;
  assert.deepEqual([query.get('error'), query.get('error_description')], ['access_denied', 'cancelled by user']);
});

test('the sign-in returns only to the app and to this machine', async () => {
  const cases: [string, boolean][] = [
    ['com.example.orvane:/callback', true],
    ['http://localhost:8081/', true],
    ['http://127.0.0.1:19006/some/page', true],
    ['https://evil.example/callback', false],
    ['http://localhost.evil.example/', false],
    ['javascript:/callback', false],
    ['orvane:/elsewhere', false],
  ];
  for (const [address, allowed] of cases) {
    const shown = await server.send(authPath({ redirect_uri: address }));
    assert.equal(shown.status, allowed ? 200 : 400, address);
    const left = await server.send(`${SSO}/logout?redirect_uri=${encodeURIComponent(address)}`);
    assert.equal(left.status, allowed ? 302 : 400, address);
  }
});

test('refresh tokens stay valid until their session ends, also after a restart', async () => {
  const first = await server.signIn('ben');
  const second = await refresh(first.refresh_token);
  assert.notEqual(second.body.refresh_token, first.refresh_token);
  assert.equal((await refresh(first.refresh_token)).status, 200);

  const restarted = await startTestServer();
  const again = await restarted.call(`${SSO}/token`, {
    body: new URLSearchParams({
      client_id: 'aerowynd-orvane',
      grant_type: 'refresh_token',
      refresh_token: first.refresh_token,
    }),
  });
  await restarted.close();
  assert.equal(again.status, 200);

  const other = await server.signIn('ben');
  const query = new URLSearchParams({ id_token_hint: first.id_token, post_logout_redirect_uri: REDIRECT, state: 's' });
  const left = await server.send(`${SSO}/logout?${query}`);
  assert.equal(left.headers.get('location'), `${REDIRECT}?state=s`);
  for (const ended of [first.refresh_token, second.body.refresh_token]) {
    const { status, body } = await refresh(ended);
    assert.deepEqual([status, body.error], [400, 'invalid_grant']);
  }
  assert.equal((await refresh(other.refresh_token)).status, 200);
});

test('a wrong password and a token of another kind are refused', async () => {
  const wrong = await token({ grant_type: 'password', username: 'ann@example.test', password: 'ben' });
  assert.deepEqual([wrong.status, wrong.body.error], [400, 'invalid_grant']);
  const { access_token, refresh_token } = await server.signIn('ann');
  assert.equal((await refresh(access_token)).status, 400);
  assert.equal((await server.call('/mobileapi/enhancedHelp', { token: refresh_token })).status, 401);
  assert.equal((await server.call('/mobileapi/enhancedHelp', { token: access_token })).status, 200);
});
