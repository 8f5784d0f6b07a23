import type { NavigationState } from '@react-navigation/native';
import { range } from 'es-toolkit';
import { getRequestHeaders } from '@/api/headers';
import { app } from '@/core/app';
import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED as CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION as CLOSED,
} from '@/core/constants/missions';
import { getAttachmentList } from '@/features/attachments/selectors';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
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
import {
  type DisplayableMission,
  MissionMessageType,
  type MissionResult,
  MissionStatus,
  MissionType,
} from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { INITIAL_NEW_MISSION_DETAILS } from '@/features/planMission/types';
import { navigationRef } from '@/navigation/service/navigation';
import { crashReporter } from '@/platform/crashReporter';
import { stateFiles } from '@/platform/stateFiles';
import { getAsyncState, type RootState } from '@/store/rootState';
import {
  buildFormResponse,
  buildMessage,
  buildMission,
  buildMissionResult,
  buildMissions,
  buildOrganisation,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { after, lostReply, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const LIST = 'GET /mobileapi/user/missions';

const startWith = async (
  missions: DisplayableMission[] = [],
  results: Partial<MissionResult>[] = [],
  slices: { [slice in keyof RootState]?: object } = {},
) => {
  const server = startFakeServer({
    [LIST]: ({ query }) =>
      missions.filter(({ id }) => !query.has('missionId') || query.getAll('missionId').includes(`${id}`)),
    [`${LIST}/*`]: ({ parts }) => missions.find(({ id }) => `${id}` === parts[0]) ?? refusal(404),
    'GET /mobileapi/user/organisations': [buildOrganisation()],
  });
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    ...slices,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: missions },
    MissionResultsReducer: { ...slices.MissionResultsReducer, missionResults: results.map(buildMissionResult) },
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
  for (const answer of answers.toReversed()) server.on(LIST, after(500, answer), 1);
  dispatch(updatePullRefreshStatus(true));
  await pass(0.1);
  expect(select(getPullRefreshStatus)).toBe(true);
  await pass(seconds + 3);
  expect(server.calls.filter(({ name }) => name === LIST)).toHaveLength(asked);
  expect(select(getPullRefreshStatus)).toBe(false);
  expect(select(isWaiting)).toBe(false);
  expect(select(getMissionListStatus)).toBe(status);
});

test('requests during a refresh lead to one more refresh at most', async () => {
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

test('without a connection the list is not hidden for a second refresh', async () => {
  const { dispatch, select } = await startWith();
  for (const action of [checkDeviceConnection(false), refreshMissions(), refreshMissions()]) dispatch(action);
  await pass(4);
  expect([select(isWaiting), select(getMissionListStatus)]).toEqual([false, 'FAILED']);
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

test('a mission that the list lacks stays if there is work on it, and goes otherwise', async () => {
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
  ['does not find it by its id either', [], 1],
])('a mission that is flown stays when the list lacks it and the server %s', async (_, answer, seconds) => {
  const attachmentList = [
    { entityType: 'Mission', entityId: 1, unsavedId: 'p1', status: StoredAttachmentStatus.SYNCED },
  ];
  const { server, dispatch, select } = await startWith([buildMission(flown)], [{ ...flown, dirty: true }], {
    AttachmentReducer: { attachmentList },
  });
  server.on(LIST, answer).on(LIST, [], 1).on(`${LIST}/1`, refusal(403));
  dispatch(refreshMissionList());
  await pass(seconds);
  expect(select(getMissionsUpdatedAt)).not.toBeNull();
  expect(select(getMissionList)).toHaveLength(1);
  expect(select(getMissionResultList)).toMatchObject([{ status: MissionStatus.FLYING }]);
  expect(select(getAttachmentList)).toEqual(attachmentList);
});

test('any number of ended missions can be asked about, and only those of a refused request stay', async () => {
  const status = MissionStatus.COMPLETED;
  const missions = range(1, 131).map((id) => buildMission({ id, type: MissionType.INSTANT_MISSION, status }));
  const { server, dispatch, select } = await startWith(
    missions,
    missions.map(({ id }) => ({ id, status })),
  );
  server.on(LIST, ({ query }) => {
    const asked = query.getAll('missionId');
    if (`${LIST}?${query}`.length > 2000 || asked.includes('60')) return refusal(431);
    return asked.map((id) => buildMission({ id: Number(id), status: MissionStatus.FINALISED }));
  });
  dispatch(refreshMissionList());
  await pass(2);
  expect(select(getMissionList).map(({ id }) => id)).toEqual(range(51, 101));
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

test('a late list does not set back a mission that was made ready meanwhile', async () => {
  const draft = buildMission({ status: MissionStatus.DRAFT, modificationTime: minute(1) });
  const formResponses = { [WorkflowStep.WFS_PRE_SUBMIT]: [buildFormResponse()] };
  const { server, dispatch, select } = await startWith([draft], [{ status: MissionStatus.DRAFT, formResponses }]);
  server.on(LIST, after(2000, [draft]));
  dispatch(refreshMissionList());
  await pass(1);
  const status = MissionStatus.READY_TO_FLY;
  dispatch(insertMission({ ...draft, status, modificationTime: minute(2) }, DEVICE_ID));
  const expectReady = () => {
    expect(select(getMissionList)).toMatchObject([{ status }]);
    expect(select(getMissionResultList)).toMatchObject([{ status, formResponses }]);
  };
  await pass(2);
  expectReady();
  dispatch(updateMissions([draft], DEVICE_ID));
  expectReady();
});

test('a late list with the old workflow does not count as a change by the office', async () => {
  const mission = buildMission({ ...flown, modificationTime: minute(2) });
  const { server, dispatch, select } = await startWith([mission], [flown]);
  server.on(LIST, [{ ...mission, missionWorkflowVersionId: 99, modificationTime: minute(1) }]);
  dispatch(refreshMissionList());
  await pass(1);
  expect(select(getMissionResultList)[0]?.forBackup).toBeFalsy();
});

test.each<[string, object]>([
  ['null for its flights', { sorties: null }],
  ['a newer level and no flights', { featureLevel: 99, sorties: undefined }],
  ['null among its approvals', { approvals: [null] }],
  ['null among its authorities', { additionalAuthorities: [null] }],
])('a mission with %s is reported and keeps its old copy; the others go on', async (_, fault) => {
  const [first, second] = [buildMission({ id: 1 }), buildMission({ id: 2, ...flown })];
  const planned = { id: 1, draftDetails: INITIAL_NEW_MISSION_DETAILS };
  const { server, dispatch, select } = await startWith([first, second], [planned, { id: 2, ...flown, dirty: true }]);
  const before = select((state) => getMissionResultById(state, 1));
  const report = jest.spyOn(crashReporter, 'captureException');
  const bad = { ...first, modificationTime: minute(9), ...fault };
  const withoutRpas = buildMission({ id: 4, craftIds: null });
  server.on(LIST, [bad, null, second, { ...bad, id: 3 }, withoutRpas]);
  dispatch(refreshMissionList());
  await pass(3);
  expect(select(getMissionList).map(({ id }) => id)).toEqual([4, 1, 2]);
  expect(select(getMissionList)).toContain(first);
  expect(select((state) => getMissionResultById(state, 1))).toBe(before);
  expect(select(getMissionListStatus)).toBe('FAILED');
  expect(report.mock.calls.map(([, details]) => details?.tags?.OV_context)).toContain(
    'SAGA:sortOutMissions - Mission 1',
  );
  expect(server.asked('PUT')).toEqual(['PUT /mobileapi/user/missions/2/flying']);
  report.mockRestore();
});

describe('a mission that has left the list', () => {
  const { COMPLETED, DELETED, FINALISED, FLYING, READY_TO_FLY } = MissionStatus;
  const message = buildMessage({ status: MissionMessageType.REQUIRES_UPLOADING });
  const status = StoredAttachmentStatus.REQUIRES_UPLOADING;
  const photo = { entityType: 'Sortie', entityId: 10, missionId: 1, status };

  test.each<[string, MissionStatus, Partial<MissionResult>, boolean, object?]>([
    ['goes once it is finalised', FINALISED, {}, false],
    ['goes once it is deleted, though planned here', DELETED, { status: READY_TO_FLY, unsavedMissionId: 'u' }, false],
    ['stays while it is only completed', COMPLETED, {}, true],
    ['stays for its backup', FINALISED, { status: FLYING, dirty: true, forBackup: true }, true],
    ['stays for a message', FINALISED, { discussions: [message] }, true],
    [
      'stays for the photo of a flight that the office has removed',
      FINALISED,
      { sorties: [buildSortie({ id: 10 })] },
      true,
      { AttachmentReducer: { attachmentList: [photo] } },
    ],
    [
      'stays for the photo of a flight that was skipped',
      FINALISED,
      {},
      true,
      { AttachmentReducer: { attachmentList: [photo] } },
    ],
  ])('%s', async (_, status, result, stays, slices = {}) => {
    const { server, dispatch, select } = await startWith([buildMission()], [{ status: COMPLETED, ...result }], slices);
    const ended = buildMission({ status, modificationTime: minute(9) });
    server.on(LIST, ({ query }) => (query.has('missionId') ? [ended] : []));
    for (let i = 0; i < 2; i++) {
      dispatch(refreshMissionList());
      await pass(2);
      for (const list of [select(getMissionList), select(getMissionResultList)])
        expect(list).toHaveLength(stays ? 1 : 0);
    }
    expect(server.calls.filter(({ query }) => query.has('missionId'))).toHaveLength(stays ? 2 : 1);
  });
});

describe('a photo whose mission the office has deleted or closed to the user', () => {
  const photo = { entityType: 'Mission', entityId: 1, unsavedId: 'p1', status: StoredAttachmentStatus.SYNCED };

  test.each<[string, boolean, object, object?]>([
    ['goes', false, {}],
    ['goes if it is of a flight', false, { entityType: 'Sortie', entityId: 10, missionId: 1 }],
    ['goes if the mission had left before the photo was sent', false, { entityId: 7 }],
    ['stays if it was downloaded', true, { unsavedId: undefined }],
    ['stays while it waits to be sent', true, { status: StoredAttachmentStatus.REQUIRES_UPLOADING }],
    ['stays while it is being sent', true, { status: StoredAttachmentStatus.UPLOADING }],
    ['stays while the mission is open', true, {}, { MissionSelectionReducer: { currentMissionId: 1 } }],
    [
      'stays while the plan is open',
      true,
      {},
      { PlanMissionReducer: { newMissionDetails: { ...INITIAL_NEW_MISSION_DETAILS, missionId: 1 } } },
    ],
    [
      'stays while the mission runs as an instant mission',
      true,
      {},
      { MissionResultsReducer: { instantMissionResult: buildMissionResult() } },
    ],
  ])('%s', async (_, stays, fields, slices = {}) => {
    const attachmentList = [{ ...photo, ...fields }];
    const { server, dispatch, select } = await startWith([buildMission()], [{}], {
      AttachmentReducer: { attachmentList },
      ...slices,
    });
    server.on(LIST, []).on(LIST, refusal(403), 1);
    for (const expected of [attachmentList, stays ? attachmentList : []]) {
      dispatch(refreshMissionList());
      await pass(2);
      expect(select(getAttachmentList)).toEqual(expected);
    }
    expect(select(getMissionList)).toEqual([]);
  });
});

describe('changes by the office to a mission that flies', () => {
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

  test('is told even if the mission was fetched on its own before', async () => {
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
  const { COMPLETED, FINALISED } = MissionStatus;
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
    ['is FINALISED on the server', true, buildMission({ status: FINALISED })],
    ['is COMPLETED on the server', false, buildMission({ status: COMPLETED })],
    ['is gone from the server', true, refusal(404)],
    ['is closed to the user', true, refusal(403)],
    ['cannot be fetched', false, refusal(500)],
  ])('a plan whose mission %s is set aside: %s', async (_, isMissing, answer) => {
    const { server, dispatch, select } = await startWith([buildMission()], [{}]);
    open('planMission');
    dispatch(selectMission(1));
    server.on(LIST, []);
    server.on(`${LIST}/1`, answer);
    // During the second refresh the user is still deciding.
    for (let i = 0; i < 2; i++) {
      dispatch(refreshMissionList());
      await pass(1);
    }
    expect(select(getHasMissingMission)).toBe(isMissing);
    expect(select(getTemporaryMissionFromMissionResults)?.id).toBe(isMissing ? 1 : undefined);
    expect(select(isWaiting)).toBe(false);
    expect(select(getMissionListStatus)).toBe('LOADED');
  });

  test('a plan that is opened while the server is asked about another is not set aside', async () => {
    const { server, dispatch, select } = await startWith([buildMission()], [{}]);
    open('planMission');
    dispatch(selectMission(1));
    server.on(LIST, []);
    server.on(`${LIST}/1`, after(5000, buildMission({ status: FINALISED })));
    dispatch(refreshMissionList());
    await pass(1);
    dispatch(selectMission('draft'));
    await pass(8);
    expect(server.calls.map(({ name }) => name)).toContain(`${LIST}/1`);
    expect(select(getHasMissingMission)).toBe(false);
  });
});
