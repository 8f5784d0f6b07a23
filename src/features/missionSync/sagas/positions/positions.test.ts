import { logoutRequested } from '@/features/login/actions';
import { abortSortie, endSortie, newSortie, skipSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { updateMissions } from '@/features/missions/actions/list';
import { completeMission } from '@/features/missions/actions/run';
import { getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { MissionOutcome, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { position } from '@/platform/position';
import {
  buildDeviceEntry,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
} from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const flight = buildSortie({ unsavedId: 'a' });

const withFlight = (sortie: typeof flight) => ({
  ...signedIn,
  SystemSettingsReducer: { isAutoSync: false },
  MissionResultsReducer: { missionResults: [buildMissionResult({ sorties: [sortie] })] },
});

const start = async (slices?: ReturnType<typeof withFlight>) => {
  startFakeServer();
  const { dispatch, select } = await startApp([missionSyncRoot], slices);
  jest.useFakeTimers();
  const samples = () =>
    select((state) => getMissionResultById(state, 1))?.sorties.map(({ metaData }) =>
      (metaData?.[0]?.sortieUserTimePlaces ?? []).map(({ latitude }) => latitude),
    );
  return { dispatch, select, samples };
};

const takeOff = async () => {
  const started = await start(withFlight(flight));
  started.dispatch(startSortie(1, flight, []));
  return started;
};

const moveTo = async (latitude: number) => {
  window.device.position.set({ latitude, longitude: 151 });
  await pass(31);
};

afterEach(() => {
  window.device.position.set(null);
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('a flight keeps the positions of the device until its end', async () => {
  const { dispatch, samples } = await takeOff();
  await moveTo(1);
  window.device.position.fail(2);
  await moveTo(2);
  dispatch(endSortie(1, flight, '2026-12-01T01:00:00Z'));
  await pass(1);
  expect(samples()).toEqual([[1, 2, 2]]);
  await moveTo(3);
  expect(samples()).toEqual([[1, 2, 2]]);
});

test('a mission that is cancelled in flight is left as it was sent', async () => {
  const { dispatch, samples } = await takeOff();
  await moveTo(1);
  dispatch(completeMission(1, MissionStatus.CANCELLED, MissionOutcome.INCOMPLETE, WorkflowStep.WFS_FLYING, []));
  await moveTo(2);
  expect(samples()).toEqual([[1]]);
});

test.each([
  ['ended', endSortie(1, flight, '2026-12-01T01:00:00Z')],
  ['aborted', abortSortie(1, flight)],
  ['skipped', skipSortie(1, flight)],
  ['followed by a logout', logoutRequested()],
  ['followed by another start', startSortie(1, flight, [])],
])('the recording of a flight that is %s ends', async (_, end) => {
  const stop = jest.fn();
  jest.spyOn(position, 'track').mockReturnValueOnce(stop);
  const { dispatch } = await takeOff();
  await pass(1);
  expect(stop).not.toHaveBeenCalled();
  dispatch(end);
  expect(stop).toHaveBeenCalledTimes(1);
});

test('a flight that another crew has landed is not recorded any more', async () => {
  const { track } = position;
  const stop = jest.fn();
  jest.spyOn(position, 'track').mockImplementation((...listeners) => {
    stop.mockImplementation(track(...listeners));
    return stop;
  });
  const { dispatch, select, samples } = await takeOff();
  await moveTo(1);
  const startTime = select(getMissionResultList)[0]?.sorties[0]?.startTime;
  const landed = buildServerSortie({ id: 10, unsavedId: 'a', startTime, endTime: new Date().toISOString() });
  const mission = buildMission({
    status: MissionStatus.FLYING,
    devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
    sorties: [landed],
  });
  dispatch(updateMissions([mission], DEVICE_ID));
  await moveTo(2);
  expect(samples()).toEqual([[1]]);
  expect(stop).toHaveBeenCalled();
});

test('a last position that comes late does not go to the next flight', async () => {
  const { dispatch, samples } = await takeOff();
  await moveTo(1);
  dispatch(endSortie(1, flight, '2026-12-01T01:00:00Z'));
  dispatch(newSortie(1, 11, 21, 41, 'device-1'));
  await pass(1);
  expect(samples()).toEqual([[1], []]);
});

describe('after a restart', () => {
  const restart = async () => {
    jest.useRealTimers();
    const endLeftTrack = jest.spyOn(position, 'endLeftTrack');
    const started = await start();
    await moveTo(2);
    return { ...started, endLeftTrack };
  };

  test('the recording of a flight in the air goes on', async () => {
    await takeOff();
    await moveTo(1);
    window.device.position.set(null);
    const { samples, endLeftTrack } = await restart();
    expect(samples()).toEqual([[1, 2]]);
    expect(endLeftTrack).not.toHaveBeenCalled();
  });

  test('a flight that another device has in the air is not recorded', async () => {
    await takeOff();
    await pass(1);
    jest.useRealTimers();
    await start(withFlight({ ...flight, status: SortieStatus.STARTED, startTime: '2020-01-01T00:00:00Z' }));
    const { samples, endLeftTrack } = await restart();
    expect(samples()).toEqual([[]]);
    expect(endLeftTrack).toHaveBeenCalled();
  });
});
