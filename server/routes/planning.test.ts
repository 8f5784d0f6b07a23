import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

const P = '/mobileapi/user/missionPlanning';
let server: TestServer;
let ann: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
});
beforeEach(() => server.call('/control/reset', { method: 'POST' }));
after(() => server.close());

const get = async (path: string) => (await server.call(path, { token: ann })).body;
const put = (path: string, body?: unknown) => server.call(path, { method: 'PUT', body, token: ann });
const post = (path: string, body?: unknown) => server.call(path, { method: 'POST', body, token: ann });
const mission = (id: number) => get(`/mobileapi/user/missions/${id}`);
const decide = async (id: number, approval: object) =>
  (await server.call(`/control/missions/${id}`, { method: 'PATCH', body: { approval } })).body;

const area = (longitude: number, latitude = -35.3) => ({
  name: 'Flight Area',
  type: 'FLIGHT_AREA',
  geometry: {
    type: 'Polygon',
    coordinates: [
      [
        [longitude, latitude],
        [longitude + 0.001, latitude],
        [longitude, latitude + 0.001],
        [longitude, latitude],
      ],
    ],
  },
});
const plan = (more: object = {}) => ({
  name: 'Weir',
  organisationId: 12,
  craftIds: [41, null, 99],
  missionCrew: [
    { personId: 7, missionRoleId: 1 },
    { personId: 99, missionRoleId: 2 },
  ],
  missionTypeId: 2,
  missionWorkflowVersionId: 201,
  equipmentIds: [71],
  missionDate: '2026-05-01T10:00:00+10:00',
  missionEstimatedTime: 3600,
  modelVersion: 2,
  ...more,
});
const create = async (path: string, more: object = {}, location: object | null = { features: [area(149.1)] }) =>
  (await post(`${P}${path}`, { mission: plan(more), location })).body;

test('planning data of one or all organisations', async () => {
  const all = await get(P);
  assert.deepEqual(
    all.map(({ organisationId }: { organisationId: number }) => organisationId),
    [11, 12, 13, 14, 16, 17, 19],
  );
  const [ridge] = await get(`${P}?organisationId=13`);
  assert.deepEqual([ridge.aircrafts[0].id, ridge.missionWorkflows[0].id, ridge.equipmentList[0].id], [51, 301, 171]);
  for (const [path, status] of [
    ['?organisationId=15', 403],
    ['?organisationId=18', 403],
    ['/batterySets?organisationId=14', 403],
    ['/batterySets?organisationId=12', 200],
    ['/jurisdiction?latitude=-35.3&longitude=149.7', 200],
    ['/jurisdiction?latitude=-35.3&longitude=152', 404],
  ] as const)
    assert.equal((await server.call(P + path, { token: ann })).status, status, path);
  const named = async (name: string) => (await get(`${P}/locations?organisationId=12&name=${name}`)).length;
  assert.deepEqual([await named('dAm'), await named('%26'), await named('x')], [5, 1, 0]);

  const [full] = await get(`${P}/workflows?workflowId=32&workflowId=99`);
  assert.deepEqual([full.workflowVersionId, full.rpaTypeWorkflowVersionIds], [302, { 0: 190, 1: 191 }]);
  assert.equal(full.rpaTypeWorkflowVersionMap[191]['pre-flight'].forms[0].entity.formId, 907);
  const [two] = await get(`${P}/workflows?workflowId=24`);
  assert.equal(two.missionRequiredDocumentation['pre-submit'].forms.length, 2);
});

test('a draft is created from ids, changed, moved and made ready', async () => {
  const draft = await create('?startMission=false');
  assert.deepEqual(
    [draft.status, draft.type, draft.readyTime, draft.missionDate],
    ['DRAFT', 'STANDARD', null, '2026-05-01T10:00:00+10:00'],
  );
  assert.deepEqual([draft.craftNicknames, draft.crafts.length, draft.rpaTypes[1].model], [['Alpha'], 1, 'K4']);
  assert.deepEqual(
    [draft.missionCrewDetails.length, draft.missionCrewDetails[0].role.coreRole, draft.missionType.name],
    [1, 'PILOT_IN_COMMAND', 'Inspection'],
  );
  assert.deepEqual(draft.availableActions, { canEdit: true, canDelete: true, canCancel: false, canComplete: false });
  assert.equal((await create('?startMission=true')).status, 'READY_TO_FLY');
  assert.equal((await create('?startMission=true', { missionWorkflowVersionId: 203 })).status, 'DRAFT');
  assert.equal((await create('', { name: null, locationId: 5001 }, null)).location.name, 'Dam wall');
  assert.equal((await post(P, { mission: plan({ organisationId: 18 }) })).status, 403);

  const { body: changed } = await put(`${P}/${draft.id}`, {
    crewNotes: 'Bring boots',
    equipmentIds: null,
    craftIds: [42],
  });
  assert.deepEqual(
    [changed.name, changed.crewNotes, changed.equipment, changed.craftNicknames],
    ['Weir', 'Bring boots', [], ['Bravo']],
  );
  assert.equal(changed.location.modificationTime, draft.location.modificationTime);
  const { body: moved } = await put(`${P}/${draft.id}/location`, { name: 'Fence', features: [area(149.7)] });
  assert.deepEqual([moved.location.name, moved.location.airspaceJurisdiction.identifier], ['Fence', 'NZL']);
  assert.equal(moved.location.airspaceJurisdiction.airspaceCheckerUrl, `${server.url}/checkers/nzl`);
  assert.equal(
    moved.modificationTime > changed.modificationTime && changed.modificationTime > draft.modificationTime,
    true,
  );

  const { body: ready } = await put(`${P}/${draft.id}/ready`);
  assert.equal(ready.status === 'READY_TO_FLY' && ready.readyTime !== null, true);
  assert.deepEqual((await put(`${P}/${draft.id}/ready`)).body, ready);
  await put(`/mobileapi/user/missions/${draft.id}/flying`, { status: 'ON_SITE' });
  assert.equal((await put(`${P}/${draft.id}`, { name: 'Late' })).status, 409);
});

test('only drafts are deleted', async () => {
  const remove = (id: number) => server.send(`${P}/${id}`, { method: 'DELETE', token: ann });
  assert.deepEqual(
    [(await remove(1004)).status, (await remove(1004)).status, (await remove(1001)).status],
    [204, 409, 409],
  );
  assert.equal((await mission(1004)).status, 'DELETED');
});

test('missions that begin on the device', async () => {
  const instant = {
    organisationId: 13,
    name: 'Quick look',
    missionDate: '2026-05-01T00:00:00.000Z',
    location: { features: [area(149.1, -35.32)] },
    noticeAcknowledgementList: [{ noticeId: 801, acknowledgementTime: '2026-05-01T00:00:00.000Z', subject: 'more' }],
  };
  const { body: started } = await post(`${P}/instant?startMission=true`, instant);
  assert.deepEqual(
    [started.type, started.status, started.missionWorkflowVersionId, started.craftIds],
    ['INSTANT_MISSION', 'ON_SITE', 308, []],
  );
  assert.equal(started.missionCrewDetails[0].person.id, 7);
  assert.equal(started.noticeAcknowledgementList[0].noticeId, 801);
  assert.equal((await post(`${P}/instant`, { ...instant, organisationId: 17 })).status, 400);

  const readyTime = '2026-05-01T00:00:00.000Z';
  const offline = await create('/offline', { readyTime });
  assert.deepEqual([offline.type, offline.status, offline.readyTime], ['OFFLINE', 'READY_TO_FLY', readyTime]);
  assert.notEqual((await create('/offline', { readyTime })).id, offline.id);
  const backup = await create('/backup', { readyTime, originalMissionId: offline.id });
  assert.deepEqual(
    [backup.type, backup.originalMissionType, backup.originalMissionId],
    ['ORVANE_BACKUP', 'OFFLINE', offline.id],
  );
  assert.notEqual((await create('/backup', { readyTime, originalMissionId: offline.id })).id, backup.id);
});

test('approvals from the request to the decision', async () => {
  const request = (missionId: number) => post(`${P}/missionApprovals`, { missionId });
  const submit = (id: number, formResponses: object[] = []) =>
    put(`${P}/missionApprovals/${id}/submit`, { formResponses });
  const before = await mission(1103);
  await request(1103);
  await request(1103);
  const { approvals, modificationTime } = await mission(1103);
  assert.deepEqual(
    approvals.map(({ authorityId, status }: { authorityId: number; status: string }) => [authorityId, status]),
    [
      [81, 'DRAFT'],
      [82, 'DRAFT'],
    ],
  );
  const [first, second] = approvals.map(({ id }: { id: number }) => id);
  const answer = {
    formId: 909,
    formVersionId: 1909,
    requiringEntityType: 'MissionApproval',
    requiringEntityId: first,
    completed: true,
    values: { 1: ['Night work'] },
  };
  assert.equal((await submit(first, [answer])).status, 200);
  assert.equal((await submit(first)).status, 409);
  assert.equal((await put(`${P}/1103/ready`)).status, 409);
  assert.equal((await mission(1103)).modificationTime, modificationTime);
  assert.equal(modificationTime, before.modificationTime);

  // A refused approval can be requested again, and keeps the answers given before.
  await decide(1103, { id: first, status: 'REJECTED', messageFromApprover: 'Too late' });
  await request(1103);
  const third = (await mission(1103)).latestApproval;
  const { missionDocumentation } = await get('/mobileapi/user/missions/1103/documentation');
  assert.deepEqual(
    missionDocumentation.formResponses['pre-submit'].map((one: typeof answer) => [one.requiringEntityId, one.values]),
    [
      [first, answer.values],
      [third.id, answer.values],
    ],
  );
  await submit(third.id);
  await submit(second);
  assert.equal((await decide(1103, { id: third.id, status: 'APPROVED' })).status, 'DRAFT');
  const ready = await decide(1103, { id: second, status: 'APPROVED', conditions: ['Lights on'], maximumHeight: 200 });
  assert.equal(ready.status === 'READY_TO_FLY' && ready.readyTime !== null, true);
  assert.deepEqual([ready.approvals[1].approvedBy.lastName, ready.approvals[1].conditions], ['Reed', ['Lights on']]);
});

test('approvals are cancelled by the app, or with their workflow', async () => {
  const latest = async () => (await mission(1005)).latestApproval.status;
  assert.equal((await put(`${P}/2005/cancel`)).status, 200);
  assert.equal(await latest(), 'CANCELLED');
  await post(`${P}/missionApprovals`, { missionId: 1005 });
  assert.equal(await latest(), 'DRAFT');
  await put(`${P}/1005`, { missionWorkflowVersionId: 203 });
  assert.equal(await latest(), 'DRAFT');
  await put(`${P}/1005`, { missionWorkflowVersionId: 201 });
  assert.equal(await latest(), 'CANCELLED');
  assert.equal((await put(`${P}/77/cancel`)).status, 404);
});
