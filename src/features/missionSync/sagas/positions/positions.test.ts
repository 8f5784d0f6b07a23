import { logoutRequested } from '@/features/login/actions';
import { abortSortie, endSortie, newSortie, skipSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { completeMission } from '@/features/missions/actions/run';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { MissionOutcome, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { buildMissionResult, buildSortie } from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const flight = buildSortie({ unsavedId: 'a' });

const takeOff = async () => {
  startFakeServer();
  const { dispatch, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    SystemSettingsReducer: { isAutoSync: false },
    MissionResultsReducer: { missionResults: [buildMissionResult({ sorties: [flight] })] },
  });
  jest.useFakeTimers();
  dispatch(startSortie(1, flight, []));
  const samples = () =>
    select((state) => getMissionResultById(state, 1))?.sorties.map(({ metaData }) =>
      (metaData?.[0]?.sortieUserTimePlaces ?? []).map(({ latitude }) => latitude),
    );
  return { dispatch, samples };
};

const moveTo = async (latitude: number) => {
  window.device.position.set({ latitude, longitude: 151 });
  await pass(31);
};

afterEach(() => {
  window.device.position.set(null);
  jest.useRealTimers();
});

test('a flight keeps where the device was, to its end', async () => {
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
  ['aborted', abortSortie(1, flight), [[1], []]],
  ['skipped', skipSortie(1, flight), [[]]],
  ['followed by a logout', logoutRequested(), [[1], []]],
])('a flight that is %s leaves nothing to the next one', async (_, end, expected) => {
  const { dispatch, samples } = await takeOff();
  await moveTo(1);
  dispatch(end);
  dispatch(newSortie(1, 11, 21, 41, 'device-1'));
  await moveTo(2);
  expect(samples()).toEqual(expected);
});
