import { range } from 'es-toolkit';
import { startInstantMissionLoading, stopInstantMissionLoading } from '@/features/asyncState/actions';
import {
  getNotificationUserNotificationsLoading,
  getNotificationUserNotificationsSyncing,
} from '@/features/asyncState/selectors';
import { updateSetupInstantMission } from '@/features/instantMission/actions';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { logoutUser } from '@/features/login/actions';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { changeOrganisation, selectMission, updateOrganisations } from '@/features/missions/actions/list';
import { getOrgList } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { alerts } from '@/platform/alerts';
import {
  buildMission,
  buildMissionResult,
  buildOrganisation,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { MISSION } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import {
  fetchAllUserNotifications,
  fetchUserNotificationsLoadMore,
  markUserNotificationAsReadOffline,
  selectMissionFromNotification,
  syncUserNotifications,
} from '../../actions';
import { mergePage } from '../../rules/userNotifications';
import { getAllUserNotifications } from '../../selectors';
import { notificationsRoot } from '../root';

const PAGE = 'GET /mobileapi/user/notifications';
const READ = 'POST /mobileapi/user/notifications/*';

/** A notification with a higher id is older. */
const sent = (id: number, fields = {}) => ({
  id,
  subject: `Subject ${id}`,
  action: 'Review',
  reference: `missions/${id}`,
  timestamp: minute(-id),
  read: false,
  ...fields,
});
const mark = (id: number) => markUserNotificationAsReadOffline(id, true);

const start = async ({
  held = 0,
  isConnected = true,
  featureFlags = ['pushNotifications'],
  missionResults = [] as MissionResult[],
} = {}) => {
  const server = startFakeServer({
    [PAGE]: ({ query }: ServerCall) => {
      const size = Number(query.get('pageSize'));
      const first = Number(query.get('page')) * size;
      return { results: range(first, Math.min(first + size, 70)).map((id) => sent(id)) };
    },
    [READ]: {},
    [MISSION]: buildMission(),
  });
  const app = await startApp([notificationsRoot], {
    ...signedIn,
    AuthReducer: { user: { ...signedIn.AuthReducer.user, personalOrganisationId: 5 } },
    NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected },
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ personalOrganisation: true, featureFlags }), buildOrganisation({ id: 6 })],
      missionList: missionResults.map(() => buildMission()),
    },
    MissionResultsReducer: { missionResults },
    NotificationsReducer: {
      userNotifications: mergePage([], { results: range(held).map((id) => sent(id)), organisationId: 5 }),
    },
  });
  jest.useFakeTimers();
  return {
    ...app,
    server,
    act: async (action: { type: string }, seconds = 1.5) => {
      app.dispatch(action);
      await pass(seconds);
    },
    list: () => app.select(getAllUserNotifications),
    isLoading: () =>
      app.select(getNotificationUserNotificationsLoading) || app.select(getNotificationUserNotificationsSyncing),
  };
};

afterEach(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  await endApp();
});

test('a fetch adds new entries, changes only `read` of known ones, and skips a broken record', async () => {
  const { act, list, server, isLoading } = await start({ held: 2 });
  const [first, second] = list();
  const results = [sent(5, { reference: null }), null, {}, sent(0, { read: true, subject: 'Other' }), sent(-1)];
  server.on(PAGE, { results });
  await act(fetchAllUserNotifications());
  expect(String(server.calls[0]?.query)).toBe('page=0&pageSize=20&organisationId=5');
  expect(list()).toMatchObject([{ id: -1, orvane: true }, { ...first, read: true }, second, { id: 5, orvane: false }]);
  expect(isLoading()).toBe(false);
});

test.each([
  ['a refusal', refusal(500)],
  ['a lost reply', lostReply],
  ['a portal', () => '<html>Sign in</html>'],
  ['a reply without results', { results: null }],
])('after %s the list is as it was and the panel shows it', async (_, answer) => {
  const { act, list, server, isLoading } = await start({ held: 3 });
  const before = list();
  server.on(PAGE, answer);
  for (const action of [fetchAllUserNotifications(), fetchUserNotificationsLoadMore()]) {
    await act(action);
    expect([list(), isLoading()]).toEqual([before, false]);
  }
  expect(server.asked()).toHaveLength(2);
});

test('"Load More" neither skips nor repeats an entry, whatever other organisations have sent', async () => {
  const { act, list, server } = await start({ held: 45 });
  await act(fetchUserNotificationsLoadMore());
  expect(list().map(({ id }) => id)).toEqual(range(60));
  await act(changeOrganisation(6, 5), 0);
  await act(fetchUserNotificationsLoadMore());
  expect(String(server.calls.at(-1)?.query)).toBe('page=0&pageSize=20&organisationId=6');
});

test('"Load More" closes the gap that more than a page of new entries has left', async () => {
  const { act, list, server } = await start();
  server.on(PAGE, { results: range(40, 60).map((id) => sent(id)) }, 1);
  await act(fetchAllUserNotifications());
  await act(fetchAllUserNotifications());
  for (const count of [60, 70]) {
    await act(fetchUserNotificationsLoadMore());
    expect(list().map(({ id }) => id)).toEqual(range(count));
  }
});

test('marks set during a fetch or a sync are kept, and one that is refused waits for the next sync', async () => {
  const { act, list, server, isLoading } = await start({ held: 3 });
  server.on(PAGE, after(1000, { results: [sent(0), sent(1), sent(2)] }));
  server.on(READ, after(1000, {}), 1).on(READ, refusal(500), 1);
  await act(mark(0), 0);
  await act(fetchAllUserNotifications(), 1);
  await act(mark(1), 1.3);
  expect(isLoading()).toBe(true);
  await act(mark(2));
  expect(list()).toMatchObject([
    { read: false, markAsReadOffline: true },
    { read: true, markAsReadOffline: false },
    { read: false, markAsReadOffline: true },
  ]);
  await act(syncUserNotifications());
  expect(server.asked('POST').map((name) => name.at(-1))).toEqual(['0', '1', '0', '2']);
  expect(list().every(({ read, markAsReadOffline }) => read && !markAsReadOffline)).toBe(true);
  expect(isLoading()).toBe(false);
});

test.each([{ isConnected: false }, { featureFlags: [] }])('with %j nothing is requested', async (phone) => {
  const { act, server, isLoading } = await start({ held: 1, ...phone });
  for (const action of [
    mark(0),
    fetchAllUserNotifications(),
    fetchUserNotificationsLoadMore(),
    syncUserNotifications(),
  ])
    await act(action, 0.5);
  expect([server.asked(), isLoading()]).toEqual([[], false]);
});

test('a fetch that is asked for before the organisations have come waits for them', async () => {
  const { act, list, select } = await start();
  const organisations = select(getOrgList);
  await act(updateOrganisations([], DEVICE_ID), 0);
  await act(fetchAllUserNotifications());
  await act(updateOrganisations(organisations, DEVICE_ID));
  expect(list()).toHaveLength(20);
});

test('a page that comes after the logout is not stored', async () => {
  const { act, list, server, isLoading } = await start();
  server.on(PAGE, after(1000, { results: [sent(1)] }));
  await act(fetchAllUserNotifications(), 0.7);
  await act(logoutUser());
  expect([list(), isLoading()]).toEqual([[], false]);
});

describe('the mission of a notification', () => {
  test.each([
    ['that the device lacks', []],
    ['that it holds', [buildMissionResult()]],
  ])('opens: one %s', async (_, missionResults) => {
    const { act, select, server, isLoading } = await start({ missionResults });
    await act(selectMissionFromNotification(1), 3);
    expect([select(getCurrentMissionId), server.asked().length, isLoading()]).toEqual([1, 1, false]);
  });

  const draft = { status: MissionStatus.DRAFT };
  test.each([
    [/still a draft/, draft, [buildMissionResult(draft)]],
    [/still a draft/, draft, []],
    [/finalised/, { status: MissionStatus.FINALISED }, []],
    [/deleted/, { status: MissionStatus.DELETED }, []],
    [/unsupported/, { featureLevel: 99 }, []],
    [/complete flying/, {}, [buildMissionResult({ id: 2, status: MissionStatus.FLYING })]],
  ])(
    'stays closed if the mission list would not open it either, and says %s',
    async (text, mission, missionResults) => {
      const show = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
      const { act, select, server, isLoading } = await start({ missionResults });
      server.on(MISSION, buildMission(mission));
      await act(selectMissionFromNotification(1));
      expect([select(getCurrentMissionId), isLoading()]).toEqual([null, false]);
      expect(show.mock.calls.map(([title]) => title)).toEqual([expect.stringMatching(text)]);
    },
  );

  const running = buildMissionResult({ id: 2, status: MissionStatus.ON_SITE }) as InstantMissionResult;
  const sorties = [buildSortie({ status: SortieStatus.STARTED, takeOff: 'unsent' })];
  test.each<[string, { type: string }[]]>([
    ['has opened another', [selectMission(2)]],
    ['has chosen another organisation', [changeOrganisation(6, 5)]],
    ['has taken off', [updateMissionResult({ ...running, status: MissionStatus.FLYING, sorties })]],
    ['has closed the notifications', [selectMissionFromNotification(null)]],
    ['has started an instant mission', [updateSetupInstantMission(running)]],
    [
      'is starting one',
      [startInstantMissionLoading(), updateSetupInstantMission(running), stopInstantMissionLoading()],
    ],
  ])('stays closed if the user %s meanwhile', async (_, actions) => {
    const { act, select, server, isLoading } = await start({ missionResults: [running] });
    server.on(MISSION, after(2000, buildMission({ status: MissionStatus.COMPLETED })));
    await act(selectMissionFromNotification(1), 1);
    for (const action of actions) await act(action, 2);
    expect([select(getCurrentMissionId) === 1, isLoading()]).toEqual([false, false]);
  });

  test('stays closed when the server does not answer', async () => {
    const { act, select, server, isLoading } = await start();
    server.on(MISSION, silence);
    await act(selectMissionFromNotification(1), 21);
    expect([select(getCurrentMissionId), isLoading()]).toEqual([null, false]);
  });
});
