import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { pick } from 'es-toolkit';
import { startTestServer, type TestServer } from '../testServer';

let server: TestServer;
let ann: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
});
beforeEach(() => server.call('/control/reset', { method: 'POST' }));
after(() => server.close());

const patch = async (path: string, body: object) =>
  (await server.call(`/control/${path}`, { method: 'PATCH', body })).body;
const mission = () => server.call('/mobileapi/user/missions/1001', { token: ann });

test('the office edits a mission', async () => {
  const { body: before } = await mission();
  const quiet = [
    { message: { personId: 21, body: 'Call me' } },
    { device: { deviceIdentifier: 'x', deviceName: 'Other' } },
    { noAccessFor: [7] },
  ];
  for (const edit of quiet)
    assert.equal((await patch('missions/1001', edit)).modificationTime, before.modificationTime);
  assert.equal((await mission()).status, 403);
  await patch('missions/1001', { noAccessFor: [], device: null });

  const edits = {
    set: { name: 'Dam, again', featureLevel: 3, availableActions: { canEdit: false } },
    pilotInCommandId: 8,
    missionWorkflowVersionId: 202,
    craftIds: [42],
    at: [149.1, -35.32],
    authorisation: { status: 'PENDING', validity: 'PENDING' },
  };
  const after = await patch('missions/1001', edits);
  assert.deepEqual((await mission()).body, after);
  assert.equal(after.modificationTime > before.modificationTime, true);
  assert.deepEqual(
    [after.name, after.featureLevel, after.availableActions, after.missionCrewDetails.length, after.craftNicknames],
    ['Dam, again', 3, { canEdit: false }, 1, ['Bravo']],
  );
  assert.deepEqual(
    [after.missionCrewDetails[0].person.id, after.missionWorkflowVersion.workflowName, after.missionNoticeList.length],
    [8, 'Full paperwork', 2],
  );
  assert.deepEqual(
    [
      after.discussions[0].sender.lastName,
      after.devices[0].endTime !== null,
      after.airspaceAuthorisationList[0].status,
    ],
    ['Reed', true, 'PENDING'],
  );
  const kept = await patch('missions/1001', { set: { status: 'CANCELLED' }, keepModificationTime: true });
  assert.deepEqual([kept.status, kept.modificationTime], ['CANCELLED', after.modificationTime]);
});

test('a date that cannot be read is refused, and changes nothing', async () => {
  const { body: before } = await mission();
  for (const [method, path, body, field] of [
    ['PATCH', 'missions/1001', { set: { name: 'x', missionDate: 'tomorrow' } }, 'set.missionDate'],
    ['PATCH', 'missions/1001', { set: { missionDate: null } }, 'set.missionDate'],
    ['PATCH', 'missions/1001', { set: { readyTime: '2026-13-01T00:00:00Z' } }, 'set.readyTime'],
    ['PATCH', 'missions/1001', { set: { sorties: [{ startTime: 5 }] } }, 'set.sorties.0.startTime'],
    ['PATCH', 'missions/1001', { authorisation: { endTime: '' } }, 'authorisation.endTime'],
    ['POST', 'notices', { at: [149.1, -35.3], endTime: 'never' }, 'endTime'],
    ['PATCH', 'notices/701', { at: [149.1, -35.3], startTime: null }, 'startTime'],
  ] as const) {
    const reply = await server.call(`/control/${path}`, { method, body });
    assert.deepEqual([reply.status, Object.keys(reply.body.fields ?? {})], [400, [field]]);
  }
  assert.deepEqual((await mission()).body, before);

  const set = { missionDate: '2027-05-01T10:00:00+10:00', missionEstimatedTime: 600, readyTime: null };
  assert.deepEqual(pick(await patch('missions/1001', { set }), Object.keys(set)), set);
});

test('notices appear on the missions that they touch', async () => {
  const { body: notice } = await server.call('/control/notices', {
    body: { subject: 'Kites', at: [149.1, -35.3], operatingRequirement: 'BLOCK' },
  });
  const shown = async () =>
    (await mission()).body.missionNoticeList.map(
      ({ status, notice: { subject } }: { status: string; notice: { subject: string } }) => [subject, status],
    );
  assert.deepEqual(await shown(), [['Kites', 'BLOCK']]);
  for (const change of [{ status: 'CANCELLED' }, { status: 'ACTIVE', audience: 'GENERAL' }]) {
    await patch(`notices/${notice.id}`, change);
    assert.deepEqual(await shown(), []);
  }
  await patch(`notices/${notice.id}`, { audience: 'FLIGHT_OPERATIONS', endTime: new Date().toISOString() });
  assert.deepEqual(await shown(), []);
});

test('organisations, users, registers and notifications', async () => {
  const changed = await patch('organisations/12', {
    permissions: ['MISSION_VIEW'],
    settings: { defaultMaximumHeight: 50 },
  });
  const get = async (path: string) => (await server.call(path, { token: ann })).body;
  const [, harbour] = await get('/mobileapi/user/organisations');
  assert.deepEqual(harbour, changed);
  assert.deepEqual(
    [harbour.permissions, harbour.settings.defaultMaximumHeight, harbour.settings.instantMissionWorkflowId],
    [['MISSION_VIEW'], 50, 28],
  );

  await patch('users/7', { onboardingDone: true });
  assert.equal('orvane_onboardingDone' in (await get('/mobileapi/user/preferences')).global, true);
  await patch('users/7', { onboardingDone: false });
  assert.deepEqual(await get('/mobileapi/user/preferences'), { global: {} });

  const blocked = { registerStatus: 'SUSPENDED', enforcementOutcome: 'BLOCK' };
  await patch('registers', { rpas: { 41: blocked } });
  const registers =
    '/mobileapi/organisationAuthorities/rpaRegisterStatuses?authorityId=81&managingOrganisationId=12&rpaId=41';
  assert.deepEqual(await get(registers), [{ entityId: 41, ...blocked }]);

  const news = { userId: 7, organisationId: 12, subject: 'Dam', action: 'Changed', reference: 'missions/1001' };
  const { body: sent } = await server.call('/control/notifications', { body: news });
  const { results } = await get('/mobileapi/user/notifications?organisationId=12&page=0&pageSize=10');
  assert.deepEqual(results[0], sent);
});

test('a reset brings the demo data back, with more of it on demand', async () => {
  await patch('missions/1001', { set: { name: 'x' } });
  await server.call('/control/reset', { body: { extraOrganisations: 2, extraMissions: 3, extraNotifications: 1 } });
  const { body: missions } = await server.call('/control/missions');
  assert.deepEqual([missions[0].name, missions.length], ['Dam survey', 27]);
  const { body: planning } = await server.call('/mobileapi/user/missionPlanning?organisationId=102', { token: ann });
  assert.equal(planning[0].missionWorkflows.length, 8);
});
