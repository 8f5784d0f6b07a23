import { sumBy } from 'es-toolkit';
import { setAccessToken } from '@/core/tokens';
import { getPlanMissionOrgStatuses } from '@/features/asyncState/selectors';
import { upsertLotams } from '@/features/notices/actions';
import { getAllLotams } from '@/features/notices/selectors';
import { Audience, type Notice } from '@/features/notices/types';
import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import { OfflineModeStatus } from '@/features/offlineMode/types';
import { fetchMissionPlanningDetailsForOrg } from '@/features/planMission/actions/organisation';
import { stateFiles } from '@/platform/stateFiles';
import { buildOrganisation } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { after, refusal, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { getCurrentOrgMissionPlanningDetails, getOrgBatterySets, getOrgWorkgroups } from '../../selectors';
import { type Organisation, Permissions, type Workgroup } from '../../types';
import { planningSyncWatchers } from '../root';

const BATTERY_SETS = 'GET /mobileapi/user/missionPlanning/batterySets';
const NOTICES = 'QUERY findNotices';

const notice = (id: number, audience = Audience.FLIGHT_OPERATIONS) => buildNotice({ id, audience });
const north: Workgroup = {
  id: 1,
  name: 'North',
  archived: false,
  personnelList: [],
  rpaList: [],
  workflowList: [{ id: 100 }],
  defaultMissionWorkflow: null,
  defaultOperationType: null,
  defaultMaximumHeight: 120,
};
const upTo = (count: number) => Array.from({ length: count }, (_, i) => notice(i + 1));
const paged =
  (notices: Notice[]) =>
  ({ body }: { body: unknown }) => {
    const { page, pageSize } = body as { page: number; pageSize: number };
    return { findNotices: { count: notices.length, results: notices.slice(page * pageSize, (page + 1) * pageSize) } };
  };

const start = async (organisation: Partial<Organisation> = {}) => {
  const server = startFakeServer({
    'GET /mobileapi/user/missionPlanning': [{ organisationId: 5 }],
    [BATTERY_SETS]: [{ id: 41 }],
    'QUERY findWorkgroups': { findWorkgroups: [north] },
    'QUERY findProjects': { findProjects: [{ id: 2, name: 'Dam', startDate: null, endDate: null }] },
    'QUERY findMissionObjectives': { findMissionObjectives: [{ id: 3, name: 'Survey' }] },
    [NOTICES]: paged(upTo(3)),
  });
  const given = buildOrganisation({
    featureFlags: ['workgroups', 'notices'],
    permissions: [Permissions.BATTERYSET_LIST, Permissions.ORGANISATION_VIEW],
    ...organisation,
  });
  const phone = await startApp([planningSyncWatchers], {
    ...signedIn,
    MissionListReducer: { organisationList: [given], orgSelected: 5 },
  });
  await setAccessToken('token');
  jest.useFakeTimers();
  const refresh = async (seconds = 2) => {
    phone.dispatch(fetchMissionPlanningDetailsForOrg(5));
    await pass(seconds);
    return phone.select(getPlanMissionOrgStatuses)[5];
  };
  const lotamIds = () => Object.keys(phone.select(getAllLotams)).map(Number);
  const noticeIds = () => phone.select(getCurrentOrgMissionPlanningDetails)?.notices.map(({ id }) => id);
  return { server, refresh, lotamIds, noticeIds, ...phone };
};

afterEach(() => {
  jest.useRealTimers();
});

test('all kinds of data are fetched and stored', async () => {
  const { server, refresh, select } = await start();
  expect(await refresh()).toMatchObject({ status: 'success', failedSteps: [] });
  expect(select(getCurrentOrgMissionPlanningDetails)).toMatchObject({
    organisationBatterySets: [{ id: 41 }],
    workgroups: [north],
    projectList: [{ name: 'Dam' }],
    objectiveTypeList: [{ name: 'Survey' }],
    notices: upTo(3),
  });
  expect(select((state) => getOrgOfflineMissionPlanningDetails(state, 5))?.status).toBe(
    OfflineModeStatus.NOT_AVAILABLE,
  );
  expect(server.calls.at(-1)?.body).toEqual({ criteria: { organisationId: 5 }, sortFields: [], page: 0, pageSize: 10 });
});

test.each([
  ['the user may not see battery sets', { permissions: [Permissions.ORGANISATION_VIEW] }, undefined, 'success'],
  ['the server refuses the battery sets', {}, refusal(403), 'success'],
  ['the battery sets fail', {}, refusal(500), 'error'],
])('the rest is kept when %s', async (_, organisation, answer, status) => {
  const { server, refresh, select, lotamIds, noticeIds } = await start(organisation);
  if (answer) server.on(BATTERY_SETS, answer);
  expect((await refresh())?.status).toBe(status);
  expect(select(getOrgWorkgroups)).toEqual([north]);
  expect(lotamIds()).toEqual([1, 2, 3]);
  expect(noticeIds()).toEqual([1, 2, 3]);
  expect(select(getOrgBatterySets)).toEqual([]);
});

test('data that needs a missing feature or permission is not requested', async () => {
  const { server, refresh } = await start({ featureFlags: ['workgroups', 'notams'], permissions: [] });
  expect((await refresh())?.status).toBe('success');
  expect(server.asked('QUERY')).toEqual([NOTICES]);
});

test('every step that failed is named, with the error of the first', async () => {
  const { server, refresh } = await start();
  server.on(BATTERY_SETS, refusal(500, 'No batteries')).on(NOTICES, refusal(500));
  expect(await refresh()).toMatchObject({
    error: { message: 'No batteries' },
    failedSteps: ['notices', 'batterySets'],
  });
});

test.each([
  ['refuses', refusal(403), undefined],
  ['fails', refusal(500, 'No workgroups'), { status: 500, message: 'No workgroups' }],
])('a query that the server %s', async (_, answer, error) => {
  const { server, refresh } = await start();
  server.on('QUERY findProjects', answer);
  const status = await refresh();
  expect(status?.failedSteps).toEqual(error ? ['workgroups'] : []);
  if (error) expect(status?.error).toMatchObject(error);
});

describe('notices', () => {
  test('the first download of many notices does not write all of them again for each page', async () => {
    const { server, refresh, lotamIds } = await start();
    const many = upTo(400).map((one) => ({ ...one, description: 'x'.repeat(8000) }));
    const page = paged(many);
    server.on(NOTICES, (call) => after(300, page(call))(call));
    const write = jest.spyOn(stateFiles, 'write');
    await refresh(20);
    expect(lotamIds()).toHaveLength(400);
    const written = sumBy(write.mock.calls, ([, text]) => text.length);
    // In three files, each of which is written twice.
    expect(written / JSON.stringify(many).length).toBeLessThan(12);
  });

  test('notices that the server no longer has are deleted; those of other organisations stay', async () => {
    const { server, refresh, dispatch, lotamIds, noticeIds } = await start();
    dispatch(upsertLotams([notice(90)], 6));
    server.on(NOTICES, paged([...upTo(22), notice(23, Audience.GENERAL)]));
    await refresh();
    expect(server.asked(NOTICES)).toHaveLength(3);
    expect(noticeIds()).toEqual(upTo(22).map(({ id }) => id));
    server.on(NOTICES, paged([notice(4), notice(30)]));
    await refresh();
    expect(noticeIds()).toEqual([4, 30]);
    expect(lotamIds()).toEqual([4, 30, 90]);
  });

  test('a notice that a plan has fetched during the download is not replaced by an older version', async () => {
    const { server, refresh, dispatch, lotamIds, select } = await start();
    server.on(NOTICES, paged(upTo(12)));
    await refresh();
    const page = paged(upTo(11));
    server.on(NOTICES, (call) => after(2000, page(call))(call));
    await refresh(1);
    dispatch(upsertLotams([{ ...notice(2), subject: 'Closed' }, notice(50)], 5));
    await pass(5);
    expect(lotamIds()).toEqual([...upTo(11).map(({ id }) => id), 50]);
    expect(select(getAllLotams)[2]?.subject).toBe('Closed');
  });

  test('a notice that moves to an earlier page, because another one expires, is not deleted', async () => {
    const { server, refresh, lotamIds } = await start();
    server.on(NOTICES, paged(upTo(12)));
    await refresh();
    server.on(NOTICES, paged(upTo(12).slice(1))).on(NOTICES, paged(upTo(12)), 1);
    await refresh();
    expect(lotamIds()).toContain(11);
    await refresh();
    expect(lotamIds()).not.toContain(1);
  });

  test('when a page fails, the stored notices and the earlier pages are kept', async () => {
    const { server, refresh, lotamIds } = await start();
    await refresh();
    const later = paged(Array.from({ length: 12 }, (_, i) => notice(i + 51)));
    server.on(NOTICES, refusal(403)).on(NOTICES, later, 1);
    expect(await refresh()).toMatchObject({
      error: { message: 'Fetch org notices failed on page 1' },
      failedSteps: ['notices'],
    });
    expect(lotamIds()).toEqual([1, 2, 3, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60]);
  });

  test('a server that always reports more is asked for 100 pages', async () => {
    const { server, refresh, lotamIds } = await start();
    await refresh();
    server.on(NOTICES, { findNotices: { count: 5000, results: [notice(7)] } });
    expect((await refresh(20))?.status).toBe('success');
    expect(server.asked(NOTICES)).toHaveLength(101);
    expect(lotamIds()).toEqual([1, 2, 3, 7]);
  });
});
