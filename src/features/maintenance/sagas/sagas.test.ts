import { call, takeEvery } from 'typed-redux-saga';
import { app } from '@/core/app';
import { checkDeviceConnection } from '@/features/device/actions';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { userChanged } from '@/features/login/actions';
import { deleteMissionByMissionId, updateSingleMission } from '@/features/missions/actions/list';
import { getMissionById } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { alerts } from '@/platform/alerts';
import { getInFieldMaintenanceState } from '@/store/rootState';
import { buildMission, DEVICE_ID } from '@/testing/builders';
import { after, noContent, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { addLog, buildComponent, MAINTENANCE, noteMaintenance } from '@/testing/maintenance';
import { MISSION, takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import * as actions from '../actions';
import { getPendingInFieldMaintenanceActivities } from '../selectors';
import { ResourceCategory } from '../types';
import { doUploadPendingInFieldMaintenance } from './doUploadPendingInFieldMaintenance';
import { maintenanceRoot } from './root';

function* syncs() {
  yield* takeEvery('sync', (action) =>
    call(doUploadPendingInFieldMaintenance, (action as { missionId?: MissionId }).missionId),
  );
}

const start = async () => {
  const missions = [1, 2].map((id) => buildMission({ id }));
  const missionOf = ({ parts }: ServerCall) => missions[Number(parts[0]) - 1] ?? buildMission();
  const accept = (request: ServerCall) => addLog(missionOf(request), request);
  const server = startFakeServer({ [MISSION]: missionOf, [MAINTENANCE]: accept });
  const alert = jest.spyOn(alerts, 'show').mockReturnValue(silence()); // nobody presses "OK"
  const phone = await startApp([maintenanceRoot, syncs], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: structuredClone(missions) },
  });
  jest.useFakeTimers({ now: Date.parse('2026-12-01T10:00:00.123Z') });
  const act = async (...steps: { type: string; missionId?: MissionId }[]) => {
    for (const step of steps) phone.dispatch(step);
    await pass(0.5);
  };
  return {
    ...{ ...phone, server, missions, accept, alert, act },
    waiting: () => phone.select(getPendingInFieldMaintenanceActivities).map(({ missionId }) => missionId),
    listed: () => phone.select((state) => getMissionById(state, 1))?.maintenanceLogs,
    posts: () => server.asked('POST').map((name) => name.split('/')[4]),
  };
};

const SYNC = { type: 'sync' };
const [OFFLINE, ONLINE] = [checkDeviceConnection(false), checkDeviceConnection(true)];

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('a record has one task for each chosen type, and a note alone is a task too', async () => {
  const { act, server, waiting, listed } = await start();
  const toggle = (componentId: number, taskTypeId: number) =>
    actions.updateCurrentInFieldMaintenanceTasks({ componentId, taskTypeId });
  await act(
    actions.changeInFieldMaintenanceActivity(1, 21, ResourceCategory.CRAFT),
    actions.initCurrentInFieldMaintenanceTasks([1, 2, 3].map((id) => buildComponent(id))),
    ...[toggle(1, 5), toggle(1, 3), toggle(2, 5), toggle(2, 5), toggle(3, 5), toggle(3, 5)],
    actions.updateCurrentInFieldMaintenanceNotes(1, 'Chipped'),
    actions.updateCurrentInFieldMaintenanceNotes(2, 'Dusty'),
    actions.storeInFieldMaintenance(2, false),
    actions.storeInFieldMaintenance(1, false),
  );
  expect(server.calls.map(({ body }) => body)).toEqual([
    {
      reasonForRequest: 'In Field Maintenance',
      requestTime: '2026-12-01T10:00:00.123Z',
      resourceCategory: 'CRAFT',
      resourceId: 21,
      safeToUse: false,
      tasks: [
        { componentId: 1, notes: 'Chipped', taskTypeId: 5 },
        { componentId: 1, notes: 'Chipped', taskTypeId: 3 },
        { componentId: 2, notes: 'Dusty', taskTypeId: null },
      ],
    },
  ]);
  expect([waiting(), listed()?.length]).toEqual([[], 1]);
});

test('offline, records wait without a message, and a sync of one mission sends only its own', async () => {
  const { act, alert, server, posts, waiting } = await start();
  await act(OFFLINE, ...noteMaintenance(1, 'a'), ...noteMaintenance(2, 'b'), ...noteMaintenance(1, 'c'), SYNC);
  expect(server.calls).toEqual([]);
  await act(ONLINE, { ...SYNC, missionId: 2 });
  expect(waiting()).toEqual([1, 1]);
  await act(SYNC);
  expect([posts(), waiting(), alert.mock.calls]).toEqual([['2', '1', '1'], [], []]);
});

test.each([
  ['a refusal', refusal(500)],
  ['an empty reply', noContent],
  ["a portal's page", () => '<html>Sign in</html>'],
  ['a reply that is no log', {}],
  ['silence', silence],
])('after %s the crew is told, and the next sync posts the record', async (name, answer) => {
  const { act, alert, server, select, waiting, missions } = await start();
  server.on(MAINTENANCE, answer, 1);
  await act(...noteMaintenance(1, 'a'));
  if (name === 'silence') await jest.advanceTimersByTimeAsync(60000);
  expect(alert.mock.calls).toEqual([
    ['Failing to post the in-field maintenance', 'Please check the settings and try again'],
  ]);
  expect(select(getInFieldMaintenanceState).lastError).toContain('"message"');
  expect(waiting()).toEqual([1]);
  await act(SYNC);
  expect([waiting(), missions[0]?.maintenanceLogs?.length]).toEqual([[], 1]);
});

test('after a lost reply, the record is found in the mission; without the mission, nothing is posted', async () => {
  const { act, server, accept, missions, posts, waiting, listed } = await start();
  server.on(MAINTENANCE, takeAndLose(accept), 1).on(MISSION, refusal(500), 1);
  await act(...noteMaintenance(1, 'a'));
  await act(SYNC);
  expect(waiting()).toEqual([1]);
  await act(...missions.map((mission) => updateSingleMission(structuredClone(mission))), SYNC);
  expect([posts(), waiting(), listed()?.length]).toEqual([['1'], [], 1]);
});

test('syncs that begin while a post is on its way do not repeat it, even if its reply is lost', async () => {
  const { act, server, accept, posts, waiting } = await start();
  server.on(MAINTENANCE, after(1000, takeAndLose(accept)), 1);
  await act(...noteMaintenance(1, 'a'), SYNC, SYNC);
  await pass(1);
  expect([posts(), waiting()]).toEqual([['1'], []]);
});

test('waiting records follow their mission to its server id and to a backup, and are deleted with it', async () => {
  const { act, alert, posts, waiting, select } = await start();
  await act(...noteMaintenance('made-here', 'a'), SYNC);
  expect([posts(), alert.mock.calls]).toEqual([[], []]);
  await act(updatePostedOfflineMissionCandidate('made-here', buildMission(), DEVICE_ID), SYNC);
  await act(OFFLINE, ...noteMaintenance(1, 'b'), updateFlightLogOnBackup(2, 1));
  await act(actions.storeInFieldMaintenance(2, true), ONLINE, SYNC);
  expect(posts()).toEqual(['1', '2', '2']);

  await act(OFFLINE, ...noteMaintenance(1, 'c'), ...noteMaintenance(2, 'd'), deleteMissionByMissionId(2));
  expect([waiting(), select(getInFieldMaintenanceState).currentInFieldMaintenance]).toEqual([[1], null]);
});

test('a record is saved on the device at once, even offline, and always before it is sent', async () => {
  const { act, posts } = await start();
  const flush = jest.spyOn(app, 'flush').mockResolvedValue();
  await act(OFFLINE, ...noteMaintenance(1, 'a'));
  expect(flush).toHaveBeenCalled();
  flush.mockReturnValue(silence());
  await act(ONLINE, ...noteMaintenance(1, 'b'));
  expect(posts()).toEqual([]);
});

test('when another person signs in, the post ends and the record is not sent again', async () => {
  const { act, alert, server } = await start();
  server.on(MAINTENANCE, after(1000, refusal(500)));
  await act(...noteMaintenance(1, 'a'));
  await act({ type: userChanged.type }, SYNC);
  await pass(1);
  expect([server.calls.map(({ end }) => end), alert.mock.calls]).toEqual([['aborted'], []]);
});
