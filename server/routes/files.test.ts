import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { after, before, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

const M = '/mobileapi/user/missions';
let server: TestServer;
let ann: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
});
after(() => server.close());

const bytes = new Uint8Array([0, 1, 2, 250, 255]);
const upload = (path: string) =>
  server.call(path, { body: bytes, headers: { 'content-type': 'image/jpeg' }, token: ann });
const download = (path: string) => server.send(path, { token: ann });

test('uploaded files come back as they were', async () => {
  for (const owner of [`${M}/1007`, `${M}/1007/flights/3001`]) {
    const { status, body } = await upload(`${owner}/attachments?name=Roof.jpg&requirementId=952&purpose=x`);
    assert.deepEqual([status, body.requirementId], [200, 952]);
    const reply = await download(`${owner}/attachments/${body.id}`);
    assert.deepEqual([reply.status, reply.headers.get('content-length')], [200, '5']);
    assert.deepEqual(new Uint8Array(await reply.arrayBuffer()), bytes);
    const details = { name: 'North roof.jpg', description: 'From above' };
    const changed = await server.call(`${M}/1007/attachments/${body.id}/details`, {
      method: 'PUT',
      body: details,
      token: ann,
    });
    assert.deepEqual(changed.body, { ...details, uploadTime: body.uploadTime });
  }
  const { body: mission } = await server.call(`${M}/1007`, { token: ann });
  assert.deepEqual([mission.attachments.length, mission.flightAttachments[3001].length], [3, 2]);
  assert.equal((await upload(`${M}/1007/flights/3003/attachments`)).status, 404);
});

test('files of the demo data, each at its own address only', async () => {
  for (const [path, status, start] of [
    [`${M}/1007/attachments/4001`, 200, '\x89PNG'],
    [`${M}/1007/attachments/4002`, 200, 'Pylon'],
    [`${M}/1007/flights/3001/attachments/4003`, 200, '\x89PNG'],
    [`${M}/1001/attachments/4001`, 404, ''],
    ['/mobileapi/organisationAuthorities/81/attachments/4101?managingOrganisationId=12', 200, '%PDF'],
    ['/mobileapi/organisationAuthorities/81/attachments/4101?managingOrganisationId=18', 403, ''],
    ['/mobileapi/organisationAuthorities/81/attachments/4101?managingOrganisationId=14', 403, ''],
    ['/mobileapi/organisationAuthorities/81/attachments?managingOrganisationId=14', 403, ''],
    ['/mobileapi/organisationAuthorities/83/attachments?managingOrganisationId=14', 200, '[]'],
    ['/mobileapi/user/authorities/311/attachments/4201', 200, '%PDF'],
    ['/mobileapi/user/authorities/312/attachments/4201', 404, ''],
  ] as const) {
    const reply = await download(path);
    const content = Buffer.from(await reply.arrayBuffer());
    assert.equal(reply.status, status, path);
    if (status === 200) assert.equal(content.toString('latin1').startsWith(start), true, path);
  }
  const list = await server.call('/mobileapi/organisationAuthorities/82/attachments?managingOrganisationId=12', {
    token: ann,
  });
  assert.equal(list.body[0].id, 4102);
});

test('flight logs name only what the server knows, and are known by their content', async () => {
  const checksum = createHash('sha512').update(bytes).digest('hex');
  const check = async (organisationId: number) =>
    (
      await server.call('/mobileapi/flightLogs/preSyncCheck', {
        body: { organisationId, files: [{ checksum, fileName: 'a.txt', fileSize: 5 }] },
        token: ann,
      })
    ).body;
  const send = async (owner: string) =>
    (await upload(`/mobileapi/flightLogs?organisationId=12&fileName=b.txt&deviceName=x&${owner}`)).status;
  for (const [owner, status] of [
    ['missionId=a3c1f0de', 404],
    ['missionId=999', 404],
    ['missionId=1014', 403],
    ['missionId=1007&flightId=a3c1f0de', 404],
    ['missionId=1001&flightId=3001', 404],
    ['flightId=3003', 404],
  ] as const)
    assert.equal(await send(owner), status, owner);
  assert.deepEqual(await check(12), [{ fileName: 'a.txt', exists: false }]);
  for (const owner of ['', 'missionId=1007', 'missionId=1007&flightId=3001'])
    assert.equal(await send(owner), 204, owner);
  assert.deepEqual(await check(12), [{ fileName: 'a.txt', exists: true }]);
  assert.deepEqual(await check(13), [{ fileName: 'a.txt', exists: false }]);
});

test('maintenance and incidents', async () => {
  const requestTime = '2026-05-01T10:00:00+10:00';
  const { body: log } = await server.call(`${M}/1001/maintenance`, {
    body: {
      reasonForRequest: '',
      requestTime,
      resourceCategory: 'CRAFT',
      resourceId: 42,
      safeToUse: false,
      tasks: [
        { componentId: 1, notes: 'Nick', taskTypeId: 2 },
        { componentId: 3, notes: '', taskTypeId: 1 },
      ],
    },
    token: ann,
  });
  assert.equal(log.requestTime, requestTime);
  assert.deepEqual(
    log.activities[0].tasks.map(
      ({ component, taskType }: { component: { designation: string }; taskType: { name: string } }) => [
        component.designation,
        taskType.name,
      ],
    ),
    [
      ['Front left', 'Replace'],
      ['Rear', 'Inspect'],
    ],
  );
  const { body: mission } = await server.call(`${M}/1002`, { token: ann });
  assert.equal(mission.crafts[1].status, 'UNSERVICEABLE');

  const report = { impacts: 'MINOR_INJURY_PERSON', incidentTime: requestTime, pilotId: 7, photos: [{ uri: 'x' }] };
  const { body } = await server.call('/mobileapi/user/incidentReports/new', { body: report, token: ann });
  const photo = await upload(`/mobileapi/user/incidentReports/${body.id}/attachments?purpose=incident%20report&name=a`);
  assert.deepEqual([photo.status, typeof photo.body.id], [200, 'number']);
});
