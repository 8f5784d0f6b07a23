import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startTestServer, type TestServer } from './testServer';

const U = '/mobileapi/user';
const M = `${U}/missions`;
const P = `${U}/missionPlanning`;

let server: TestServer;
let token: string;
before(async () => {
  server = await startTestServer();
  token = (await server.signIn('ann')).access_token;
});
after(() => server.close());

const ask = async (method: string, path: string, body?: unknown) => {
  const reply = await server.call(path, { method, body, token });
  assert.equal(reply.status, 200, `${method} ${path}: ${JSON.stringify(reply.body).slice(0, 300)}`);
  return reply.body;
};
const get = (path: string) => ask('GET', path);
const query = async (operationName: string, field: string, variables: object) =>
  (await ask('POST', '/graphql', { operationName, query: field, variables })).data;

test('a day of a crew: refresh, fly a mission, plan another and fly it', async () => {
  // after sign-in
  const { findCurrentUser } = await query(
    'findCurrentUser',
    'query findCurrentUser { findCurrentUser { id personalOrganisationId } }',
    {},
  );
  await get(`${U}/preferences`);
  await get(`${U}/authorities`);
  await get('/mobileapi/enhancedHelp');
  await ask('POST', `${U}/pushNotifications`, { token: 'device-1' });

  // the list refresh
  const missions = await get(M);
  const organisations = await get(`${U}/organisations`);
  assert.ok(organisations.some(({ id }: { id: number }) => id === findCurrentUser.personalOrganisationId));
  assert.ok((await get(P)).length > 1);
  const ids = missions.slice(0, 5).map(({ id }: { id: number }) => `missionId=${id}`);
  assert.equal((await get(`${M}/documentation?${ids.join('&')}`)).length, 5);
  const organisationId = 13;
  await get(`${U}/notifications?page=0&pageSize=20&organisationId=${organisationId}`);
  await get(`${P}/batterySets?organisationId=${organisationId}`);
  for (const [field, type] of [
    ['findWorkgroups', 'Int!'],
    ['findProjects', 'Long!'],
    ['findMissionObjectives', 'Long!'],
  ]) {
    const text = `query ${field}($organisationId: ${type}) { ${field}(organisationId: $organisationId) { id name } }`;
    assert.equal((await query(field ?? '', text, { organisationId }))[field ?? ''].length, 2);
  }
  const notices = 'query findNotices($criteria: NoticeCriteria!) { findNotices(criteria: $criteria) { count } }';
  await query('findNotices', notices, { criteria: { organisationId } });
  assert.equal((await get(`${P}/workflows?workflowId=31&workflowId=32`)).length, 2);

  const fly = async (id: number) => {
    await get(`${M}/${id}/documentation`);
    await ask('PUT', `${M}/${id}/deviceRole`, {
      deviceIdentifier: 'phone',
      deviceName: 'Phone',
      role: 'PRIMARY_MISSION_DEVICE',
    });
    const flight = { number: 1, unsavedId: 'f1', craftId: 41, pilotId: 7, batterySetId: 61, equipmentIds: [] };
    const lists = { unlistedPersonnel: [], unlistedRpas: [], unlistedBatterySets: [], unlistedEquipment: [] };
    const actualStartTime = new Date().toISOString();
    const steps = [
      ['ACTIVATED', []],
      ['ON_SITE', []],
      ['FLYING', [{ ...flight, status: 'STARTED', startTime: actualStartTime }]],
      ['DONE_FLYING', [{ ...flight, status: 'COMPLETED', startTime: actualStartTime, duration: 60 }]],
    ] as const;
    for (const [status, sorties] of steps) {
      const body = {
        actualStartTime,
        status,
        sorties,
        formResponses: {},
        approvalAcceptanceList: [],
        noticeAcknowledgementList: [],
      };
      assert.equal((await ask('PUT', `${M}/${id}/flying`, { ...body, ...lists })).status, status);
    }
    const { sorties } = await get(`${M}/${id}`);
    const done = { actualStartTime, actualEndTime: new Date().toISOString(), outcome: 'COMPLETED', message: '' };
    const body = { ...done, ...lists, sorties, formResponses: {}, serviceabilitySignoff: [] };
    const completed = await ask('PUT', `${M}/${id}/complete`, body);
    assert.deepEqual(
      [completed.status, completed.sorties.length, completed.sorties[0].unsavedId],
      ['COMPLETED', 1, 'f1'],
    );
  };
  await fly(1001);

  // plan and fly
  const location = { name: null, organisationId: 12, features: (await get(`${M}/1001`)).location.features };
  const mission = {
    name: 'Roof check',
    organisationId: 12,
    craftIds: [41, null],
    missionCrew: [{ personId: 7, missionRoleId: 1 }],
    missionTypeId: 1,
    missionWorkflowVersionId: 201,
    missionDate: new Date().toISOString(),
    missionEstimatedTime: 3600,
    timeZone: 'Australia/Sydney',
    modelVersion: 2,
  };
  const { id, status } = await ask('POST', `${P}?startMission=false`, { mission, location });
  assert.equal(status, 'DRAFT');
  await ask('PUT', `${P}/${id}`, { ...mission, crewNotes: 'Bring the long ladder.' });
  await ask('PUT', `${P}/${id}/location`, location);
  assert.equal((await ask('PUT', `${P}/${id}/ready`)).status, 'READY_TO_FLY');
  await fly(id);
});
