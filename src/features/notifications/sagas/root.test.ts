import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import {
  flyInstantMission,
  flyInstantMissionNotification,
  updateSetupInstantMission,
} from '@/features/instantMission/actions';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { abortSortie, endSortie, newSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { updateMissionResult, updateMissionResultById } from '@/features/missions/actions/copies';
import { startMission, storeMission } from '@/features/missions/actions/run';
import { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import type { WorkflowStep } from '@/features/missionWorkflow/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { SortieStatus } from '@/features/sortie/types';
import { localNotifications } from '@/platform/localNotifications';
import { buildMission, buildMissionResult, buildSortie, DEVICE_ID, minute } from '@/testing/builders';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { getMissionByIdNotificationsDetails } from '../selectors';
import { notificationsRoot } from './root';
import { wipeAllNotifications } from './wipeAllNotifications';

const MINUTE = 60000;
const device = () => window.device.notifications;
const bodies = () =>
  device()
    .shown()
    .map(({ title, body }) => `${title}: ${body}`);
const left = () => [...device().shown(), ...device().scheduled(), ...device().channels()];
const pass = (time = 0) => jest.advanceTimersByTimeAsync(time);

const flight = (number = 1) =>
  buildSortie({ number, unsavedId: `flight-${number}`, status: SortieStatus.STARTED, startTime: minute(number) });

const start = async (id: MissionId = 1) => {
  await wipeAllNotifications();
  const app = await startApp([notificationsRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission({ name: 'Dam survey' })] },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ id })],
    },
    MissionSelectionReducer: { currentMissionId: id },
  });
  jest.useFakeTimers();
  const act = async (action: { type: string }, time = 0) => {
    app.dispatch(action);
    await pass(time);
  };
  await act(startMission(id));
  await act(newSortie(id, null, null, null, DEVICE_ID));
  return { ...app, act };
};

afterEach(async () => {
  await pass(MINUTE);
  jest.restoreAllMocks();
  jest.useRealTimers();
  await endApp();
});

test.each([
  ['ended', endSortie(1, flight(), minute(50))],
  ['aborted', abortSortie(1, flight())],
])('a flight has a timer and reminders until it is %s, and the next has its title too', async (_, end) => {
  const { act } = await start();
  expect(bodies()).toEqual([]);
  await act(startSortie(1, flight(), []), 19 * MINUTE);
  expect(device().shown()).toMatchObject([{ body: 'FLYING (Flight #: 1) ', android: { ongoing: true } }]);
  await pass(MINUTE);
  expect(bodies()).toEqual(['Dam survey: FLYING (Flight #: 1) ', 'Dam survey: FLYING (Flight #: 1)']);

  await act(end);
  expect(bodies()).toEqual(['Dam survey: FLYING (Flight #: 1 has ended)']);
  await pass(400);
  expect(left()).toEqual([]);

  await act(newSortie(1, null, null, null, DEVICE_ID));
  await act(startSortie(1, flight(2), []));
  expect([...device().shown(), ...device().scheduled()]).toMatchObject([
    { title: 'Dam survey' },
    { title: 'Dam survey' },
  ]);
});

test.each<[string, (held: MissionResult) => MissionResult]>([
  ['landed', (held) => ({ ...held, sorties: held.sorties.map((one) => ({ ...one, status: SortieStatus.COMPLETED })) })],
  ['taken over', (held) => buildMissionResult({ ...held, sorties: [flight()] })],
])('the reminder of a flight ends when another phone has %s it', async (_, merge) => {
  const { act, select } = await start();
  await act(startSortie(1, flight(), []));
  expect(device().scheduled()).toHaveLength(1);
  await act(updateMissionResult(merge(select(getMissionResultList)[0] as MissionResult)), 400);
  expect(left()).toEqual([]);
});

test('the reminder of a flight ends when its mission is cancelled', async () => {
  const { act } = await start();
  await act(startSortie(1, flight(), []));
  expect(device().scheduled()).toHaveLength(1);
  await act(storeMission(1, MissionStatus.CANCELLED, null, {} as WorkflowStep, []));
  expect(left()).toEqual([]);
});

test.each([
  ['a flight', [startSortie(1, flight(), [])], 2],
  ['a flight whose own mission others have ended', [startSortie(1, flight(), [])], 1],
  [
    'an instant flight',
    [
      updateSetupInstantMission(buildMissionResult() as InstantMissionResult),
      flyInstantMission(1),
      flyInstantMissionNotification(1),
    ],
    2,
  ],
])(
  '%s keeps its timer when a sync registers this device for a mission that has ended',
  async (_, takeOff, claimedId) => {
    const { act } = await start();
    for (const action of takeOff) await act(action);
    await act(registerMissionPrimaryDevice(claimedId));
    expect([device().shown(), device().scheduled()]).toMatchObject([[{}], [{}]]);
  },
);

test('if the permission is granted only after the landing, nothing is shown', async () => {
  const { act } = await start();
  let answer = () => {};
  jest.spyOn(localNotifications, 'settings').mockReturnValue(
    new Promise((resolve) => {
      answer = () => resolve({ isAuthorised: true, isAlarmEnabled: true });
    }),
  );
  await act(startSortie(1, flight(), []));
  await act(endSortie(1, flight(), minute(5)), 400);
  answer();
  await pass();
  expect(left()).toEqual([]);
});

test.each<[string, MissionId, (held: MissionResult) => { type: string }[]]>([
  [
    'was given an id',
    'offline',
    () => [updatePostedOfflineMissionCandidate('offline', buildMission({ id: 9 }), DEVICE_ID)],
  ],
  ['was backed up', 1, (held) => [updateMissionResultById(1, { ...held, id: 9 }), updateFlightLogOnBackup(9, 1)]],
])('the notification of a flight that began before its mission %s continues and still ends', async (_, id, move) => {
  const { act, dispatch, select } = await start(id);
  await act(startSortie(id, flight(), []));
  expect(device().scheduled()).toHaveLength(1);
  for (const action of move(select(getMissionResultList)[0] as MissionResult)) dispatch(action);
  await pass();
  expect(device().scheduled()).toHaveLength(1);
  await act(endSortie(9, flight(), minute(5)), 400);
  expect(left()).toEqual([]);
  expect(select((state) => getMissionByIdNotificationsDetails(state, 9))).toBeUndefined();
});
