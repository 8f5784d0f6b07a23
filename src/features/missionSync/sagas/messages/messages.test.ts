import { getRequestHeaders } from '@/api/headers';
import { getMissionResultsIsMissionDiscussionsSyncing } from '@/features/asyncState/selectors';
import { checkDeviceConnection } from '@/features/device/actions';
import { sendMissionMessage, syncMissionDiscussions } from '@/features/missions/actions/sync';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { MissionMessageType } from '@/features/missions/types';
import { buildMessage, buildMission, buildMissionResult, buildPerson, minute } from '@/testing/builders';
import { after, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { MESSAGES, missionRoutes, NEW_MESSAGE, takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const { UPLOADING, REQUIRES_UPLOADING } = MissionMessageType;

/** Ada looks at mission 2 while mission 1 has messages. */
const start = async (
  discussions = [buildMessage({ body: 'Ready?', status: REQUIRES_UPLOADING, issuedAt: minute(5) })],
) => {
  const platform = createMissionServer(buildMission());
  const routes = missionRoutes(platform);
  const server = startFakeServer(routes);
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionSelectionReducer: { currentMissionId: 2 },
    MissionResultsReducer: { missionResults: [buildMissionResult({ discussions }), buildMissionResult({ id: 2 })] },
  });
  await getRequestHeaders();
  jest.useFakeTimers();
  return {
    ...{ platform, routes, server, ...phone },
    texts: () => platform.mission.discussions?.map(({ body }) => body),
    statuses: () => phone.select((state) => getMissionResultById(state, 1))?.discussions?.map(({ status }) => status),
  };
};

afterEach(() => {
  jest.useRealTimers();
});

test('a message whose reply was lost is not sent twice, but the same text written again is sent', async () => {
  const { routes, server, dispatch, texts, statuses } = await start([]);
  const say = (count: number) => dispatch(sendMissionMessage(1, 'OK', minute(count), UPLOADING, buildPerson()));
  server.on(NEW_MESSAGE, takeAndLose(routes[NEW_MESSAGE]), 1);
  say(1);
  await pass(1);
  expect(statuses()).toEqual([REQUIRES_UPLOADING]);
  dispatch(syncMissionDiscussions(1));
  await pass(1);
  expect(texts()).toEqual(['OK']);
  say(2);
  await pass(1);
  expect(texts()).toEqual(['OK', 'OK']);
  expect(statuses()).toEqual([undefined, undefined]);
});

test('a newer sync does not interrupt an upload, nor repeat it', async () => {
  const { routes, server, dispatch, texts, statuses } = await start();
  server.on(NEW_MESSAGE, after(5000, routes[NEW_MESSAGE]));
  for (let i = 0; i < 3; i++) {
    dispatch(syncMissionDiscussions(1));
    await pass(1);
  }
  await pass(10);
  expect(texts()).toEqual(['Ready?']);
  expect(statuses()).toEqual([undefined]);
});

test('a sync that has joined a hanging one sends the message after that has failed', async () => {
  const { server, dispatch, texts } = await start();
  server.on(MESSAGES, silence, 1);
  for (const seconds of [5, 60]) {
    dispatch(syncMissionDiscussions(1));
    await pass(seconds);
  }
  expect(texts()).toEqual(['Ready?']);
});

test('a sync of everything takes the messages of all missions to their own office', async () => {
  const { dispatch, server, texts } = await start();
  dispatch(checkDeviceConnection(true));
  await pass(1);
  expect(texts()).toEqual(['Ready?']);
  expect(server.asked('POST')).toEqual(['POST /mobileapi/user/missions/1/discussions']);
});

test.each([
  ['the list fails', MESSAGES, refusal(500)],
  ['the list does not come', MESSAGES, silence],
  ['the reply is not a list', MESSAGES, () => 'Please sign in'],
  ['a portal answers the upload', NEW_MESSAGE, () => '<meta http-equiv="refresh" content="0; url=/login">'],
  ['the upload is answered with nothing', NEW_MESSAGE, null],
  ['the upload is answered with another record', NEW_MESSAGE, { success: true }],
  ['the upload is refused', NEW_MESSAGE, refusal(500)],
  ['the upload is not answered', NEW_MESSAGE, silence],
])('when %s the message waits and the panel rests', async (_, route, answer) => {
  const { server, dispatch, select, statuses } = await start();
  server.on(route, answer);
  dispatch(syncMissionDiscussions(1));
  await pass(0.2);
  await pass(65);
  expect(statuses()).toEqual([REQUIRES_UPLOADING]);
  expect(select(getMissionResultsIsMissionDiscussionsSyncing)).toBe(false);
});
