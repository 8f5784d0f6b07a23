import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

const M = '/mobileapi/user/missions';
let server: TestServer;
let ann: string;
let ben: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
  ben = (await server.signIn('ben')).access_token;
});
beforeEach(() => server.call('/control/reset', { method: 'POST' }));
after(() => server.close());

const get = async (path: string, token = ann) => (await server.call(path, { token })).body;
const put = (path: string, body?: unknown, token = ann) => server.call(path, { method: 'PUT', body, token });
const sortie = (more: object) => ({
  number: 1,
  status: 'COMPLETED',
  craftId: 41,
  pilotId: 7,
  batterySetId: 61,
  equipmentIds: [],
  ...more,
});
const answer = (more: object = {}) => ({
  formId: 901,
  formVersionId: 1901,
  requiringEntityType: 'Mission',
  requiringEntityId: 202,
  relatedEntityId: null,
  relatedEntityType: null,
  completed: true,
  values: { 1: ['Gate 3'], 2: ['Car park'] },
  localId: 'x',
  sections: [],
  needsSync: true,
  ...more,
});

test('each user sees only the missions that the role allows', async () => {
  const ids = async (path: string, token = ann) => (await get(path, token)).map(({ id }: { id: number }) => id);
  const own = await ids(M);
  assert.equal(own.includes(1001) && own.includes(1004) && own.includes(1008), true);
  for (const hidden of [1006, 1009, 1010, 1014]) assert.equal(own.includes(hidden), false, String(hidden));
  const dates = (await get(M)).map(({ missionDate }: { missionDate: string }) => missionDate);
  assert.deepEqual(dates, [...dates].sort().reverse());
  assert.deepEqual((await ids(`${M}?missionId=1010&missionId=1001&missionId=1006&missionId=77`)).sort(), [1001, 1010]);

  for (const [path, token, status] of [
    ['1001', ann, 200],
    ['1014', ann, 403],
    ['1014', ben, 200],
    ['77', ann, 404],
    ['6b1f-unsaved', ann, 404],
    ['1001', 'x', 401],
  ] as const) {
    const { status: given, body } = await server.call(`${M}/${path}`, { token });
    assert.equal(given, status, path);
    if (status !== 200) assert.equal(body.status, status);
  }
});

test('a mission from the first device to its completion', async () => {
  const before = await get(`${M}/1001`);
  const device = (deviceIdentifier: string) => ({
    deviceIdentifier,
    deviceName: 'Phone',
    role: 'PRIMARY_MISSION_DEVICE',
  });
  await put(`${M}/1001/deviceRole`, device('one'));
  await put(`${M}/1001/deviceRole`, device('two'));
  const { body: devices } = await put(`${M}/1001/deviceRole`, device('two'));
  assert.deepEqual(
    devices.map(({ deviceIdentifier, endTime }: { deviceIdentifier: string; endTime: string | null }) => [
      deviceIdentifier,
      endTime === null,
    ]),
    [
      ['one', false],
      ['two', true],
    ],
  );
  assert.equal((await get(`${M}/1001`)).modificationTime, before.modificationTime);

  const uma = { id: 'uma', firstName: 'Uma', lastName: 'Fox' };
  const flying = {
    status: 'FLYING',
    actualStartTime: '2026-05-01T10:00:00+10:00',
    actualEndTime: null,
    sorties: [
      sortie({ number: 2, unsavedId: 'b', status: 'STARTED', pilotId: null, unlistedPilotId: 'uma' }),
      sortie({ unsavedId: 'a', formResponses: { 'pre-flight': [answer()] } }),
    ],
    formResponses: {},
    unlistedPersonnel: [uma],
  };
  const { body: first } = await put(`${M}/1001/flying`, flying);
  assert.equal(first.modificationTime > before.modificationTime, true);
  assert.equal(first.actualStartTime, flying.actualStartTime);
  const [a, b] = first.sorties;
  assert.deepEqual([a.unsavedId, b.unsavedId, b.unlistedPilot, b.unlistedPilotId], ['a', 'b', uma, undefined]);

  // The app knows the new id of one flight, still uses its own id for the other, and has skipped none.
  const again = { ...flying, sorties: [sortie({ id: a.id, number: 1 }), flying.sorties[0]] };
  const { body: second } = await put(`${M}/1001/flying`, again);
  assert.deepEqual([second.sorties[0], second.sorties[1]], [a, b]);

  const { body: skipped } = await put(`${M}/1001/flying`, { status: 'COMPLETED', sorties: [sortie({ id: 3001 })] });
  assert.equal(skipped.status, 'DONE_FLYING');
  assert.equal(skipped.sorties.length, 1);
  assert.equal([3001, a.id, b.id].includes(skipped.sorties[0].id), false);
  assert.equal((await put(`${M}/1001/flying`, { status: 'FLYING' })).body.status, 'FLYING');

  const end = {
    outcome: 'COMPLETED',
    actualEndTime: '2026-05-01T01:00:00Z',
    message: '',
    serviceabilitySignoff: [{ rpaId: 41, unlistedRpaId: null, serviceability: 'UNSERVICEABLE', reason: 'Cracked arm' }],
  };
  const { body: done } = await put(`${M}/1001/complete`, end);
  assert.deepEqual(
    [done.status, done.actualEndTime, done.crafts[0].status],
    ['COMPLETED', end.actualEndTime, 'UNSERVICEABLE'],
  );
  assert.equal(done.maintenanceLogs[0].activities[0].tasks[0].notes, 'Cracked arm');
  assert.equal(done.serviceabilitySignoffs[0].maintenanceLogId, done.maintenanceLogs[0].id);
  const repeated = await put(`${M}/1001/complete`, end);
  assert.deepEqual([repeated.status, repeated.body.maintenanceLogs.length], [200, 1]);
  assert.equal((await put(`${M}/1001/flying`, { status: 'FLYING' })).status, 409);
  assert.equal((await put(`${M}/1001/cancel`)).status, 409);
});

test('closed missions take nothing more', async () => {
  assert.equal((await put(`${M}/1001/complete`, { outcome: 'INCOMPLETE' })).body.status, 'CANCELLED');
  for (const call of ['flying', 'complete']) {
    const { status, body } = await put(`${M}/1001/${call}`, { status: 'FLYING' });
    assert.deepEqual([status, body.code], [409, 'MISSION_CLOSED']);
  }
  assert.equal((await put(`${M}/1001/cancel`)).status, 200);
  assert.equal((await put(`${M}/1002/cancel`)).body.status, 'CANCELLED');
  const { body } = await put(`${M}/1004/flying`, { status: 'ON_SITE' });
  assert.equal(body.status === 'ON_SITE' && body.readyTime !== null, true);
  assert.equal((await put(`${M}/1004/flying`, { status: 'DRAFT' })).body.status, 'ON_SITE');
});

test('a field of a wrong type is named, an unknown one ignored', async () => {
  const wrong = await put(`${M}/1001/flying`, { status: 'FLYING', sorties: [sortie({ equipmentIds: ['71'] })] });
  assert.equal(wrong.status, 400);
  assert.deepEqual(Object.keys(wrong.body.fields), ['sorties[0].equipmentIds[0]']);
  const loose = { status: 'FLYING', dirty: true, formResponses: { formResponses: { x: 1 }, flying: null } };
  assert.equal((await put(`${M}/1001/flying`, loose)).status, 200);
});

test('answers are merged, and keep the text of their form', async () => {
  const answers = async () => (await get(`${M}/1002/documentation`)).missionDocumentation.formResponses;
  const send = (formResponses: object) => put('/mobileapi/user/missionPlanning/1002/documentation', { formResponses });
  const perRpa = { formId: 907, relatedEntityType: 'Craft', values: { 1: ['true'] }, completed: false };
  await send({
    'pre-mission': [answer(), answer({ ...perRpa, relatedEntityId: 41 }), answer({ ...perRpa, relatedEntityId: 42 })],
  });
  await send({ 'pre-mission': [], 'post-mission': [answer({ formId: 906 })] });
  await send({ 'pre-mission': [answer({ values: { 1: ['Gate 4'], 2: [''] } })] });
  const { 'pre-mission': merged, 'post-mission': debrief } = await answers();
  assert.deepEqual([merged.length, debrief.length], [3, 1]);
  assert.deepEqual(merged[0].values[1], ['Gate 4']);
  assert.equal(merged[0].sections[0].name, 'Site');
  assert.equal(merged[0].submittedTime !== null && merged[1].submittedTime === null, true);
  assert.equal('localId' in merged[0], false);

  // The answers of a flight are stored with the flight, not with the mission.
  await put(`${M}/1002/flying`, {
    status: 'FLYING',
    sorties: [sortie({ formResponses: { 'pre-flight': [answer()] } })],
  });
  assert.equal('pre-flight' in (await answers()), false);
  assert.equal((await get(`${M}/1002`)).sorties[0].formResponses['pre-flight'].length, 1);
});

test('documentation of several missions', async () => {
  const list = await get(`${M}/documentation?missionId=1005&missionId=1002`);
  assert.deepEqual(
    list.map(({ missionId }: { missionId: number }) => missionId),
    [1005, 1002],
  );
  const [permit, full] = list;
  assert.deepEqual(permit.missionRequiredDocumentation, {});
  assert.deepEqual(permit.missionRequiringEntities, [
    { requiringEntityType: 'Mission', requiringEntityId: 203, name: 'One approval' },
  ]);
  const [asked] = permit.missionApprovalRequiredDocumentation[2005]['pre-submit'].forms;
  assert.deepEqual(
    [asked.requiringEntityType, asked.requiringEntityId, asked.entity.formId],
    ['MissionApproval', 2005, 909],
  );
  assert.equal(full.missionRequiredDocumentation['pre-mission'].forms.length, 3);
  assert.equal(full.rpaModelRequiredDocumentation[0]['pre-mission'].forms[0].requiringEntityId, 190);
  const six = [1, 2, 3, 4, 5, 6].map((id) => `missionId=100${id}`).join('&');
  assert.equal((await server.call(`${M}/documentation?${six}`, { token: ann })).status, 400);
});

test('messages come back as written, each at its own time', async () => {
  const body = ' Gate is <open> ';
  const sent = await Promise.all(
    [1, 2, 3].map(() => server.call(`${M}/1005/discussions`, { body: { missionId: 1005, body }, token: ann })),
  );
  assert.equal(sent[0]?.body.body, body);
  const list = await get(`${M}/1005/discussions`);
  assert.equal(list.length, 5);
  assert.equal(new Set(list.map(({ issuedAt }: { issuedAt: string }) => issuedAt)).size, 5);
});

test('NOTAMs need a login', async () => {
  const found = { id: 'C0007/26', location: 'YBBB', fir: 'YBBB' };
  const add = (body: object, token = ben) => server.call(`${M}/1002/notams`, { body, token });
  const missing = await server.call(`${M}/1004/notams?location=YBBB`, { token: ann });
  assert.deepEqual([missing.status, missing.body.code, missing.body.integration], [400, 'NOT_SETUP', 'ASA']);
  assert.equal((await add(found, ann)).body.code, 'NOT_SETUP');
  const short = await server.call(`${M}/1002/notams?location=YB`, { token: ben });
  assert.deepEqual([short.status, short.body.fields.location.code], [422, 'Invalid']);
  assert.equal((await get(`${M}/1002/notams?location=YBBB`, ben)).length, 3);
  assert.deepEqual(await get(`${M}/1002/notams?location=YMML`, ben), []);

  assert.deepEqual((await add(found)).body.length, 1);
  assert.deepEqual((await add(found)).body.length, 1);
  assert.equal((await add({ ...found, id: 'X' })).status, 404);
  assert.equal((await get(`${M}/1002`)).notams.length, 1);
  const remove = `${M}/1002/notams?id=C0007%2F26&location=YBBB&fir=YBBB`;
  assert.deepEqual((await server.call(remove, { method: 'DELETE', token: ben })).body, []);
  await put(`${M}/1002/cancel`);
  assert.equal((await add(found)).status, 422);
});

test('conditions are accepted and notices acknowledged on the way', async () => {
  const before = await get(`${M}/1003`);
  assert.deepEqual(
    before.missionNoticeList.map(({ notice, status }: { notice: { id: number }; status: string }) => [
      notice.id,
      status,
    ]),
    [
      [701, 'APPLICABLE'],
      [702, 'APPLICABLE'],
    ],
  );
  const time = '2026-05-01T01:00:00Z';
  const { body } = await put(`${M}/1003/flying`, {
    status: 'ACTIVATED',
    approvalAcceptanceList: [{ acceptTime: time, missionApprovalId: 2003 }],
    noticeAcknowledgementList: [{ noticeId: 701, acknowledgementTime: time }],
  });
  assert.deepEqual(
    [body.latestApproval.status, body.latestApproval.acceptTime, body.latestApproval.acceptedBy.id],
    ['ACCEPTED', time, 7],
  );
  assert.deepEqual(body.missionNoticeList[0].acknowledgementList, [{ personId: 7, acknowledgementTime: time }]);
  assert.deepEqual(body.noticeAcknowledgementList, [
    { noticeId: 701, personId: 7, acknowledged: true, acknowledgementTime: time },
  ]);
});
