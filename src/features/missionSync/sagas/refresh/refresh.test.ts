import type { NavigationState } from '@react-navigation/native';
import { getRequestHeaders } from '@/api/headers';
import { app } from '@/core/app';
import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED as CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION as CLOSED,
} from '@/core/constants/missions';
import { logoutRequested } from '@/features/login/actions';
import { insertMission } from '@/features/missions/actions/copies';
import {
  refreshMissionList,
  refreshMissions,
  retrySyncMission,
  selectMission,
  updateMissions,
  updatePullRefreshStatus,
} from '@/features/missions/actions/list';
import {
  getMissionList,
  getMissionListStatus,
  getMissionsUpdatedAt,
  getPullRefreshStatus,
} from '@/features/missions/selectors/list';
import {
  getHasMissingMission,
  getMissionResultById,
  getMissionResultList,
  getTemporaryMissionFromMissionResults,
} from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { navigationRef } from '@/navigation/service/navigation';
import { stateFiles } from '@/platform/stateFiles';
import { getAsyncState, type RootState } from '@/store/rootState';
import {
  buildMission,
  buildMissionResult,
  buildMissions,
  buildOrganisation,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { after, lostReply, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const LIST = 'GET /mobileapi/user/missions';

const startWith = async (missions: DisplayableMission[] = [], results: Partial<MissionResult>[] = []) => {
  const server = startFakeServer({
    [LIST]: ({ query }) =>
      missions.filter(({ id }) => !query.has('missionId') || query.getAll('missionId').includes(`${id}`)),
    [`${LIST}/*`]: ({ parts }) => missions.find(({ id }) => `${id}` === parts[0]) ?? refusal(404),
    'GET /mobileapi/user/organisations': [buildOrganisation()],
  });
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: missions },
    MissionResultsReducer: { missionResults: results.map(buildMissionResult) },
  });
  await getRequestHeaders();
  jest.useFakeTimers();
  return { server, ...phone };
};

afterEach(() => {
  jest.useRealTimers();
});

const isWaiting = (state: RootState) => {
  const { missionList, missionResults } = getAsyncState(state);
  return missionList.loading || missionResults.loading || missionResults.missingMissionCheckLoading;
};

test('a refresh that brings nothing new changes nothing but its time', async () => {
  const missions = buildMissions(1000);
  const { dispatch, select } = await startWith(missions);
  for (let i = 0; i < 2; i++) dispatch(updateMissions(missions, DEVICE_ID));
  await pass(1);
  let isWritten = false;
  app.flush().then(() => {
    isWritten = true;
  });
  while (!isWritten) await pass(0.1);
  const before = select((state) => state);
  const write = jest.spyOn(stateFiles, 'write');
  dispatch(refreshMissionList());
  await pass(5);
  const { missionsUpdatedAt, ...list } = select((state) => state.MissionListReducer);
  expect(missionsUpdatedAt).not.toBeNull();
  for (const [field, value] of Object.entries(list))
    expect(value).toBe(before.MissionListReducer[field as keyof typeof list]);
  expect(select((state) => state.MissionResultsReducer)).toBe(before.MissionResultsReducer);
  expect(new Set(write.mock.calls.map(([key]) => key))).toEqual(new Set(['root-changes']));
});

test.each([
  ['answers the second time', [refusal(500)], 2, 2, 'LOADED'],
  ['is down', [refusal(500), refusal(502), refusal(503)], 3, 4, 'FAILED'],
  ['refuses access', [refusal(403)], 1, 1, 'FAILED'],
  ['answers nothing', [null, null, null], 3, 4, 'FAILED'],
  ['cannot be reached', [lostReply, lostReply, lostReply], 3, 4, 'FAILED'],
  ['does not answer', [silence, silence, silence], 3, 184, 'FAILED'],
])('the server %s: no spinner stays', async (_, answers, asked, seconds, status) => {
  const { server, dispatch, select } = await startWith();
  for (const answer of answers.toReversed()) server.on(LIST, answer, 1);
  dispatch(updatePullRefreshStatus(true));
  await pass(0.1);
  expect(select(getPullRefreshStatus)).toBe(true);
  await pass(seconds);
  expect(server.calls.filter(({ name }) => name === LIST)).toHaveLength(asked);
  expect(select(getPullRefreshStatus)).toBe(false);
  expect(select(isWaiting)).toBe(false);
  expect(select(getMissionListStatus)).toBe(status);
});

test('requests during a refresh cost one more at most', async () => {
  const { server, dispatch } = await startWith();
  const count = () => server.asked(LIST).length;
  dispatch(refreshMissionList());
  for (let i = 0; i < 3; i++) dispatch(refreshMissions());
  await pass(5);
  expect(count()).toBe(2);
  dispatch(refreshMissions());
  dispatch(refreshMissionList());
  await pass(5);
  expect(count()).toBe(3);
});

test('nothing is fetched while nothing is pending, unless the last refresh failed', async () => {
  const { server, dispatch } = await startWith();
  dispatch(refreshMissionList(true));
  await pass(5);
  expect(server.calls).toEqual([]);
  server.on(LIST, refusal(403), 1);
  for (const request of [refreshMissionList(), refreshMissionList(true)]) {
    dispatch(request);
    await pass(5);
  }
  expect(server.asked()).toEqual([LIST, LIST]);
});

test('a logout ends the refresh and what was to follow it', async () => {
  const { server, dispatch, select } = await startWith();
  server.on(LIST, refusal(500));
  dispatch(refreshMissionList());
  dispatch(refreshMissions());
  await pass(0.5);
  dispatch(logoutRequested());
  await pass(10);
  expect(server.asked(LIST)).toEqual([LIST]);
  expect(select(getMissionListStatus)).not.toBe('FAILED');
});

const flown = { status: MissionStatus.FLYING, modificationTime: minute(0) };

test('work on missions that the list lacks brings them back; others go', async () => {
  const { server, dispatch, select } = await startWith(
    [buildMission({ id: 1 }), buildMission({ id: 2, ...flown }), buildMission({ id: 3 })],
    [{ id: 1 }, { id: 2, ...flown }, { id: 3, dirty: true }, { id: 'local' }],
  );
  server.on(LIST, [buildMission({ id: 4, type: MissionType.INSTANT_MISSION })], 1);
  dispatch(refreshMissionList());
  await pass(1);
  expect(server.calls[1]?.query.getAll('missionId')).toEqual(['2', '3']);
  expect(select(getMissionList).map(({ id }) => id)).toEqual([2, 3]);
  expect(select(getMissionResultList).map(({ id }) => id)).toEqual(['local', 2, 3]);
});

test.each([
  ['refuses', refusal(500), 1],
  ['does not answer', silence, 62],
])('a mission that is flown stays when the list lacks it and the server %s', async (_, answer, seconds) => {
  const { server, dispatch, select } = await startWith([buildMission(flown)], [{ ...flown, dirty: true }]);
  server.on(LIST, answer).on(LIST, [], 1);
  dispatch(refreshMissionList());
  await pass(seconds);
  expect(select(getMissionsUpdatedAt)).not.toBeNull();
  expect(select(getMissionList)).toHaveLength(1);
  expect(select(getMissionResultList)).toMatchObject([{ status: MissionStatus.FLYING }]);
});

test('a mission posted while an older list is on its way stays', async () => {
  const { server, dispatch, select } = await startWith();
  server.on(LIST, after(2000, [buildMission({ id: 4 })]));
  dispatch(refreshMissionList());
  await pass(1);
  dispatch(insertMission(buildMission({ id: 9 }), DEVICE_ID));
  await pass(2);
  expect(select(getMissionList).map(({ id }) => id)).toEqual([4, 9]);
  expect(select(getMissionResultList).map(({ id }) => id)).toEqual([9, 4]);
  dispatch(refreshMissionList());
  await pass(3);
  expect(select(getMissionList).map(({ id }) => id)).toEqual([4]);
});

describe('what the office did to a mission that flies', () => {
  const mission = buildMission({ id: 2, ...flown });
  const later = { modificationTime: minute(9) };

  test.each([
    ['closed', { status: MissionStatus.CANCELLED }, CLOSED],
    ['made ready again', { readyTime: minute(8) }, CHANGED],
    ['moved to another workflow', { missionWorkflowVersionId: 102 }, CHANGED],
    ['renamed', { name: 'Pier' }, undefined],
  ])('%s', async (_, change, message) => {
    const { server, dispatch, select } = await startWith([mission], [{ id: 2, ...flown, dirty: true }]);
    server.on(LIST, [{ ...mission, ...later, ...change }]);
    dispatch(refreshMissionList());
    await pass(1);
    expect(select((state) => getMissionResultById(state, 2))?.forBackupMessage).toBe(message);
  });

  test('is told also when the mission alone was fetched before', async () => {
    const { server, dispatch, select } = await startWith([mission], [{ id: 2, ...flown }]);
    server.on(`${LIST}/2`, { ...mission, ...later, readyTime: minute(8) });
    dispatch(retrySyncMission(2));
    await pass(1);
    expect(select((state) => getMissionResultById(state, 2))).toMatchObject({
      forBackup: true,
      forBackupMessage: CHANGED,
    });
  });
});

describe('with a screen open', () => {
  const open = (name: string) => {
    jest.spyOn(navigationRef, 'isReady').mockReturnValue(true);
    jest.spyOn(navigationRef, 'getRootState').mockReturnValue({ routes: [{ name }] } as NavigationState);
  };
  afterEach(() => {
    jest.restoreAllMocks();
  });

  test('the mission that is flown is synced, and of the others only what has ended', async () => {
    const ids = [1, 2, 3];
    const { server, dispatch } = await startWith(
      ids.map((id) => buildMission({ id, ...flown })),
      [
        { id: 1, ...flown, dirty: true },
        { id: 2, ...flown, dirty: true },
        { id: 3, ...flown, dirty: true, status: MissionStatus.CANCELLED },
      ],
    );
    open('missionDetail');
    dispatch(selectMission(1));
    dispatch(refreshMissionList());
    await pass(3);
    expect(server.asked('PUT')).toEqual([1, 3].map((id) => `PUT /mobileapi/user/missions/${id}/flying`));
  });

  test.each([
    [MissionStatus.FINALISED, true],
    [MissionStatus.COMPLETED, false],
  ])('a plan whose mission is %s on the server is set aside: %s', async (status, isMissing) => {
    const { server, dispatch, select } = await startWith([buildMission()], [{}]);
    open('planMission');
    dispatch(selectMission(1));
    server.on(LIST, []);
    server.on(`${LIST}/1`, buildMission({ status }));
    // The second refresh finds the user still deciding.
    for (let i = 0; i < 2; i++) {
      dispatch(refreshMissionList());
      await pass(1);
    }
    expect(select(getHasMissingMission)).toBe(isMissing);
    expect(select(getTemporaryMissionFromMissionResults)?.id).toBe(isMissing ? 1 : undefined);
    expect(select(isWaiting)).toBe(false);
  });
});
