import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startTestServer, type TestServer } from '../testServer';

let server: TestServer;
let ann: string;
let ben: string;
let cara: string;
before(async () => {
  server = await startTestServer();
  ann = (await server.signIn('ann')).access_token;
  ben = (await server.signIn('ben')).access_token;
  cara = (await server.signIn('cara')).access_token;
});
beforeEach(() => server.call('/control/reset', { method: 'POST' }));
after(() => server.close());

const get = async (path: string, token = ann) => (await server.call(path, { token })).body;
const query = (text: string, variables: object = {}, token = ann) =>
  server.call('/graphql', { body: { query: text, variables }, token });

test('the user, who stores a NOTAM login', async () => {
  const text = `query { findCurrentUser { __typename id firstName personalOrganisationId defaultOrganisationId
    activeJurisdictions { identifier notamAccess { available integration credentialsConfigured } } } }`;
  const access = async () => (await query(text)).body.data.findCurrentUser.activeJurisdictions[0].notamAccess;
  const { body } = await query(text);
  const { activeJurisdictions, ...itself } = body.data.findCurrentUser;
  assert.deepEqual(itself, {
    __typename: 'CurrentUser',
    id: 7,
    firstName: 'Ann',
    personalOrganisationId: 11,
    defaultOrganisationId: 12,
  });
  assert.equal(activeJurisdictions.length, 2);
  assert.deepEqual(await access(), { available: true, integration: 'ASA', credentialsConfigured: false });

  const login = (credentials: string) =>
    server.call('/mobileapi/user/credentials', {
      token: ann,
      body: { identifier: 'ann', credentials, integration: 'ASA' },
    });
  const wrong = await login('x');
  assert.deepEqual([wrong.status, wrong.body.fields], [400, undefined]);
  assert.equal((await login('notam')).status, 200);
  assert.equal((await access()).credentialsConfigured, true);
});

test('organisations show the rights of who asks, and refuse others', async () => {
  const own = await get('/mobileapi/user/organisations');
  assert.deepEqual(
    own.map(({ id }: { id: number }) => id),
    [11, 12, 13, 14, 15, 16, 17, 19],
  );
  assert.deepEqual([own[0].owner, own[3].roles, own[4].permissions], [true, ['PILOT_INSTANT_MISSION'], []]);
  assert.equal('members' in own[0], false);

  const projects = 'query ($id: Long!) { findProjects(organisationId: $id) { id name startDate endDate } }';
  assert.equal((await query(projects, { id: 13 })).body.data.findProjects.length, 2);
  for (const id of [14, 18]) {
    const { status, body } = await query(projects, { id });
    assert.deepEqual([status, body.status, body.errors.length], [403, 403, 1]);
  }
  assert.equal((await query('query { findNothing }')).status, 400);
  const workgroups = `query ($organisationId: Int!) { findWorkgroups(organisationId: $organisationId) { id rpaList { id nickname }
    defaultMissionWorkflow { activeVersionId } defaultOperationType { id } defaultMaximumHeight } }`;
  const { findWorkgroups } = (await query(workgroups, { organisationId: 13 })).body.data;
  assert.equal(findWorkgroups[0].defaultMissionWorkflow.activeVersionId, 302);
});

test('notices are found by place, time and page', async () => {
  const text = `query ($criteria: NoticeCriteria!, $sortFields: [NoticeSortField], $page: Int, $pageSize: Int) {
    findNotices(criteria: $criteria, sortFields: $sortFields, page: $page, pageSize: $pageSize) {
      count results { id location { geometry } displayLocation { type: __typename featureCollection { features { geometry } } } } } }`;
  const find = async (criteria: object, more: object = {}) =>
    (await query(text, { criteria: { organisationId: 13, ...criteria }, sortFields: [], ...more })).body.data
      .findNotices;
  const ids = async (criteria: object, more?: object) =>
    (await find(criteria, more)).results.map(({ id }: { id: number }) => id);
  const at = (longitude: number, latitude: number) => ({ type: 'Point', coordinates: [longitude, latitude] });
  const day = (from: number) => ({
    start: new Date(Date.now() + from * 86_400_000).toISOString(),
    end: new Date(Date.now() + (from + 1) * 86_400_000).toISOString(),
  });

  assert.deepEqual(await ids({}), [801, 802, 803, 804, 805, 806, 807, 808]);
  assert.deepEqual(await ids({ searchArea: at(149.1, -35.32) }), [801, 802, 808]);
  assert.deepEqual(await ids({ searchArea: at(149.1, -35.32), includeNoLocation: true }), [801, 802, 807, 808]);
  assert.deepEqual(await ids({ time: day(40) }), []);
  assert.deepEqual(await ids({ time: day(2) }, { page: 1, pageSize: 5 }), [806, 808]);
  assert.equal((await find({}, { pageSize: 2 })).count, 8);
  const { results } = await find({ searchArea: at(149.1, -35.32) });
  assert.equal(results[0].displayLocation.type, 'NoticeDisplayLocation');
  assert.equal(typeof results[0].displayLocation.featureCollection.features[0].geometry, 'string');
  assert.equal((await query(text, { criteria: { organisationId: 13, searchArea: 'here' } })).status, 400);
});

test('notifications are read newest first, each by its owner', async () => {
  const path = '/mobileapi/user/notifications';
  const { results } = await get(`${path}?page=0&pageSize=2&organisationId=12`);
  assert.deepEqual(Object.keys(results[0]).sort(), ['action', 'id', 'read', 'reference', 'subject', 'timestamp']);
  assert.equal(results.length, 2);
  assert.ok(results[0].timestamp >= results[1].timestamp);
  assert.equal((await server.call(`${path}/8001`, { method: 'POST', token: ben })).status, 404);
  assert.equal((await server.call(`${path}/8001`, { method: 'POST', token: ann })).status, 200);
  const all = await get(`${path}?page=0&pageSize=10&organisationId=12`);
  assert.equal(all.results.find(({ id }: { id: number }) => id === 8001).read, true);
});

test('registers know who may fly', async () => {
  const base = '/mobileapi/organisationAuthorities';
  const common = 'authorityId=81&at=2026-01-01T00:00:00Z&managingOrganisationId=12';
  assert.deepEqual(await get(`${base}/personnelRegisterStatuses?${common}&personId=7&personId=22`), [
    { entityId: 7, registerStatus: 'ACTIVE', enforcementOutcome: 'PASS' },
    { entityId: 22, registerStatus: 'SUSPENDED', enforcementOutcome: 'BLOCK' },
  ]);
  assert.deepEqual(await get(`${base}/rpaRegisterStatuses?${common}&rpaId=44`), [
    { entityId: 44, registerStatus: 'NOT_ON_REGISTER', enforcementOutcome: 'ADVISE' },
  ]);
  assert.deepEqual(await get(`${base}/personnelMissionRegisterStatuses?${common}&personId=9&rpaId=41&rpaId=42`), [
    {
      entityId: 9,
      registerStatusGroupList: [{ registerStatus: 'EXPIRED', enforcementOutcome: 'ADVISE', rpaIdList: [41, 42] }],
    },
  ]);
  assert.equal((await server.call(`${base}/rpaRegisterStatuses?${common}&rpaId=44`, { token: cara })).status, 403);
});

test('an airspace check answers by place and height', async () => {
  const command = (longitude: number, latitude = -35.3, maximumHeight = 120) => ({
    startTime: '2026-12-26T00:00:00.000Z',
    endTime: '2026-12-26T01:00:00.000Z',
    location: { type: 'Point', coordinates: [longitude, latitude] },
    maximumHeight,
    rpaList: [],
    nearestFeatureSearch: false,
    nearestFeatureSearchRadiusMeters: 0,
  });
  const check = async (...place: Parameters<typeof command>) =>
    (await server.call('/mobileapi/airspace/check', { body: command(...place), token: ann })).body;
  const cases: [Parameters<typeof command>, string, string][] = [
    [[149.1], 'CAN_FLY', 'PASS PASS PASS'],
    [[149.1, -35.3, 401], 'CANNOT_FLY', 'PASS PASS BLOCK'],
    [[149.12], 'CAN_FLY_CONDITIONS', 'ADVISE AUTHORISATION_REQUIRED'],
    [[149.14], 'CANNOT_FLY', 'BLOCK'],
    [[149.16], 'NA', ''],
    [[149.18], 'NOT_RUN', ''],
    [[149.7, -35.3, 401], 'CAN_FLY', 'PASS PASS PASS'],
    [[147.5], 'NA', ''],
    [[152], 'NA', ''],
  ];
  for (const [place, status, outcomes] of cases) {
    const { flightStatus, ruleOutcomes } = await check(...place);
    assert.equal(flightStatus, status, String(place));
    assert.equal(ruleOutcomes.map(({ outcome }: { outcome: string }) => outcome).join(' '), outcomes, String(place));
  }

  const { sunsetAndRise, ruleMessages, availableAutomatedAuthorisationList } = await check(149.7);
  assert.deepEqual(availableAutomatedAuthorisationList, ['NZL_AIRSHARE']);
  assert.equal(Object.keys(ruleMessages).length, 5);
  // the sun rises in Canberra at 5:49 and sets at 20:19 summer time
  assert.match(sunsetAndRise.sunrise, /^2026-12-25T18:(4|5)/);
  assert.match(sunsetAndRise.sunset, /^2026-12-26T09:(1|2)/);

  const tokenFor = async (path: string) => (await server.call(path, { method: 'POST', token: ann })).body.accessToken;
  const checker = await tokenFor('/mobileapi/airspace/token');
  const own = (longitude: number, token?: string) =>
    server.call('/checkers/nzl/checker', { body: command(longitude), token });
  assert.equal((await own(149.7, checker)).body.flightStatus, 'CAN_FLY');
  assert.deepEqual(
    [(await own(149.1, checker)).status, (await own(149.7, ann)).status, (await own(149.7)).status],
    [422, 401, 401],
  );
  assert.equal((await server.call('/mobileapi/airspace/validDatasets', { token: checker })).status, 401);
});

test('an authority decides on its page, and the summary follows', async () => {
  const page = '/authority/nzl/airspace-authorisation/1017';
  assert.match(await (await server.send(page)).text(), /Border line.*Harbour Works/s);
  const summary = async () => {
    const { accessToken } = (
      await server.call('/mobileapi/airspace/token?missionId=1017', { method: 'POST', token: ann })
    ).body;
    return get('/checkers/nzl/authorisations/NZL_AIRSHARE/operation/summary', accessToken);
  };
  assert.deepEqual(await summary(), { validity: 'VALID' });
  assert.equal((await server.call(page, { body: { decision: 'REFUSE' }, token: cara })).status, 403);
  const { body } = await server.call(page, { body: { decision: 'REFUSE' } });
  assert.equal(body.next, `${server.url}/authority/nzl/redirect-to-orvane`);
  assert.equal((await server.send('/authority/nzl/redirect-to-orvane')).status, 200);
  assert.deepEqual(await summary(), { validity: 'INVALID' });
});

test('maps, pictures and places', async () => {
  const style = await get('/mobileapi/user/organisations/12/mapStyle');
  const data = style.dataLayers[0].sources[0].url.replace('{aus_airspace}', '2026-01').replace(server.url, '');
  assert.equal((await get(data)).features.length, 2);
  const tile = async (address: string) => (await server.send(`/mapdata/grid/${address}.pbf`)).text();
  assert.match(await tile('14/14977/9910'), /cells.+F5/s); // the cell of the dam
  assert.doesNotMatch(await tile('14/14977/9910'), /A1/);
  assert.equal(await tile('10/1/1'), '');

  const pictures: [string, number][] = [
    ['/mobileapi/user/organisations/12/logo', 200],
    ['/mobileapi/user/organisations/-1/logo', 404],
    ['/mobileapi/profilePhotos/21?managingOrganisationId=12', 200],
    ['/mobileapi/profilePhotos/-1?managingOrganisationId=12', 404],
    ['/mobileapi/schematics/5/attachments/52?managingOrganisationId=12', 200],
    [style.spriteList[0].url, 200],
    ['/sprites/notice.png', 200],
    ['/sprites/other.png', 404],
  ];
  for (const [path, status] of pictures) {
    const reply = await server.send(path, { token: ann });
    assert.equal(reply.status, status, path);
    const start = Buffer.from(await reply.arrayBuffer())
      .subarray(1, 4)
      .toString();
    if (status === 200) assert.equal(start, 'PNG', path);
  }

  const places = '/map/geocoding/v5/mapbox.places';
  const near = await get(`${places}/149.1%2C-35.3.json?access_token=x`);
  assert.deepEqual(
    near.features.map((one: { place_type: string[] }) => one.place_type[0]),
    ['address', 'locality'],
  );
  assert.deepEqual(await get(`${places}/10,50.json`), { features: [] });
  assert.deepEqual(await get(`${places}/nowhere.json`), { features: [] });
  const found = await get(`${places}/Old%20Mill.json?limit=3&proximity=149,-35`);
  assert.equal(found.features.length, 3);
  assert.match(found.features[2].place_name, /Old Mill/);
  assert.equal((await get('/map/styles/light-v10.json')).version, 8);
});
