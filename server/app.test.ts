import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import { startTestServer, type TestServer } from './testServer';

let folder: string;
let server: TestServer;
before(async () => {
  folder = await mkdtemp(join(tmpdir(), 'orvane-server-'));
  const webRoot = join(folder, 'web');
  await mkdir(join(webRoot, 'assets/a b'), { recursive: true });
  await writeFile(join(webRoot, 'index.html'), '<title>App</title>');
  await writeFile(join(webRoot, 'assets/a b/main.js'), 'run()');
  await writeFile(join(folder, 'secret.txt'), 'secret');
  server = await startTestServer({ webRoot });
});
after(async () => {
  await server.close();
  await rm(folder, { recursive: true });
});

test('the app is served beside the endpoints', async () => {
  const cases: [string, number, string | RegExp, string][] = [
    ['/', 200, '<title>App</title>', 'text/html; charset=utf-8'],
    ['/missions/1001', 200, '<title>App</title>', 'text/html; charset=utf-8'],
    ['/assets/a%20b/main.js', 200, 'run()', 'text/javascript; charset=utf-8'],
    ['/assets/gone.js', 404, /"status":404/, 'application/json; charset=utf-8'],
    ['/mobileapi/unknown', 401, /"status":401/, 'application/json; charset=utf-8'],
    ['/publicapi/unknown', 404, /"status":404/, 'application/json; charset=utf-8'],
    ['/missions/%zz', 400, /"status":400/, 'application/json; charset=utf-8'],
    ['/%2e%2e/secret.txt', 404, /"status":404/, 'application/json; charset=utf-8'],
    ['/..%2fsecret.txt', 404, /"status":404/, 'application/json; charset=utf-8'],
  ];
  for (const [path, status, body, type] of cases) {
    const reply = await server.send(path);
    assert.equal(reply.status, status, path);
    assert.equal(reply.headers.get('content-type'), type, path);
    assert.equal(reply.headers.get('cache-control'), 'no-store');
    const text = await reply.text();
    if (typeof body === 'string') assert.equal(text, body);
    else assert.match(text, body);
  }
  assert.equal((await server.send('/', { method: 'HEAD' })).status, 200);
});

test('pages of other origins may call it', async () => {
  const origin = 'http://localhost:8081';
  const asked = await server.send('/mobileapi/user/missions', { method: 'OPTIONS', headers: { origin } });
  assert.equal(asked.status, 204);
  const refused = await server.send('/mobileapi/user/missions', { headers: { origin } });
  for (const { headers } of [asked, refused]) {
    assert.equal(headers.get('access-control-allow-origin'), origin);
    assert.match(headers.get('access-control-allow-headers') ?? '', /authorization, x-aerowynd-ui/);
    assert.equal(headers.get('access-control-max-age'), '600');
  }
});

test('errors have their status, and unusual bodies are accepted', async () => {
  const { access_token: token } = await server.signIn('ann');
  const call = (path: string, method: string, body?: string) => server.call(path, { method, body, token });
  assert.equal((await call('/mobileapi/user/pushNotifications', 'POST', '{')).body.status, 400);
  const wrong = await call('/mobileapi/user/pushNotifications', 'POST', '{"token":5}');
  assert.deepEqual([wrong.status, wrong.body.status, Object.keys(wrong.body.fields)], [400, 400, ['token']]);
  assert.equal((await call('/mobileapi/user/notifications/8001', 'POST', 'null')).status, 200);
  assert.equal((await call('/mobileapi/user/notifications/8001', 'POST')).status, 200);
  assert.equal((await call('/mobileapi/user/notifications/x', 'POST')).status, 404);
  const large = JSON.stringify({ state: 'x'.repeat(20_000_000) });
  assert.equal(
    (await server.call('/mobileapi/debug/organisation-/2026-01-01T10:00:00Z', { method: 'PUT', body: large })).status,
    200,
  );
});

test('the state survives a restart if there is a state file, and a broken file is kept', async () => {
  const stateFile = join(folder, 'kept/state.json');
  const path = '/mobileapi/user/missions/1002/attachments';
  // how many photos the mission has after each start and one more photo
  const photosAfter = async (options: { fresh?: boolean } = {}) => {
    const one = await startTestServer({ stateFile, ...options });
    const { access_token: token } = await one.signIn('ann');
    const { id } = (await one.call(`${path}?name=a.jpg`, { token, body: Buffer.from('photo') })).body;
    const { attachments } = (await one.call('/mobileapi/user/missions/1002', { token })).body;
    for (const attachment of [...attachments, { id }]) {
      assert.equal(await (await one.send(`${path}/${attachment.id}`, { token })).text(), 'photo');
    }
    await one.close();
    return attachments.length;
  };
  assert.equal(await photosAfter(), 1);
  assert.equal(await photosAfter(), 2);
  assert.equal(await photosAfter({ fresh: true }), 1);
  assert.equal((await readdir(`${stateFile}.uploads`)).length, 1);
  await writeFile(stateFile, '{"version":1,"sta');
  assert.equal(await photosAfter(), 1);
  assert.equal((await readdir(join(folder, 'kept'))).length, 4);
});

test('the program starts, says where, names a taken port and ends when told', async () => {
  const run = (port: string) => {
    const program = spawn(process.execPath, ['--import', 'tsx', join(__dirname, 'main.ts')], {
      env: { ...process.env, PORT: port },
      stdio: 'pipe',
    });
    const ended = new Promise<number | null>((resolve) => program.on('exit', resolve));
    return { program, ended };
  };
  const first = run('0');
  const line = await new Promise<string>((resolve) =>
    first.program.stdout.once('data', (data) => resolve(String(data))),
  );
  const url = /http:\S+/.exec(line)?.[0] ?? '';
  assert.equal((await fetch(`${url}/reachable`)).status, 204);

  const second = run(new URL(url).port);
  const complaint = await new Promise<string>((resolve) =>
    second.program.stderr.once('data', (data) => resolve(String(data))),
  );
  assert.match(complaint, /^Port \d+ is taken\..*\n$/);
  assert.equal(await second.ended, 1);

  first.program.kill('SIGTERM');
  assert.equal(await first.ended, 0);
});
