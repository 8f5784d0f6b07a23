import type { UnknownAction } from '@reduxjs/toolkit';
import { toPostingCopy } from '@/features/missionSync/rules/postingCopy';
import {
  hasProgressToSend,
  isSentAsCompletion,
  toCompletionCommand,
  toFlyingCommand,
} from '@/features/missionSync/rules/uploadCommands';
import { buildPerson, DEVICE_ID } from '@/testing/builders';
import { createCrew } from '@/testing/replay/crew';
import { createDiary } from '@/testing/replay/diary';
import { createOffice } from '@/testing/replay/office';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { createMissionServer } from '@/testing/replay/server';
import { judge } from '@/testing/replay/verdict';
import { updateMissionResult } from './actions/copies';
import { updateMissions } from './actions/list';
import {
  postMissionData,
  storeRemoteMissionDiscussions,
  updateMissionDiscussionsUploadingStatus,
  updateSyncingStatusForMission,
  uploadMissionDone,
} from './actions/sync';
import { missionResultsReducer } from './reducer/results';
import { clearInterruptedMarks } from './rules/merge/interruptedMarks';
import { mergeServerMission } from './rules/merge/mergeMissionResult';
import { messagesToSendAgain } from './rules/merge/messages';
import {
  type DisplayableMission,
  initialMissionResultsState,
  type MissionDiscussion,
  MissionMessageType,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
} from './types';

const MISSION = 1;
const USER = buildPerson().id;

type Exchange = () => unknown;
type Task = {
  name: string;
  steps: Generator<Exchange, void, unknown>;
  exchange?: Exchange;
  reply?: { value: unknown };
};

/** Makes one exchange with the server. Undefined if the request or its reply got lost. */
function* ask<T>(exchange: () => T): Generator<Exchange, T | undefined, unknown> {
  return (yield exchange) as T | undefined;
}

const toCopy = (result: MissionResult) => toPostingCopy(result, false);

/** Plays one mission between a device and the server. The seed decides what is done, sent, lost, edited and ended. */
const replay = (seed: number) => {
  const random = createRandom(seed);
  const { chance, pick } = random;
  const diary = createDiary();
  const server = createMissionServer();
  let isCalm = false;

  // ---- the device
  let state: MissionResultsState = initialMissionResultsState;
  const dispatch = (action: UnknownAction) => {
    state = missionResultsReducer(state, action);
  };
  const held = () => state.missionResults.find(({ id }) => id === MISSION);
  dispatch(updateMissions([server.fetch()], DEVICE_ID));

  let disk = JSON.stringify(state);
  const write = () => {
    disk = JSON.stringify(state);
    diary.write();
  };

  // ---- what runs on it
  let tasks: Task[] = [];
  const start = (name: string, steps: () => Task['steps']) => {
    if (!tasks.some((task) => task.name === name)) tasks.push({ name, steps: steps() });
  };

  const merge = (copy: DisplayableMission) => {
    const result = held();
    if (result) dispatch(updateMissionResult(mergeServerMission(copy, result, DEVICE_ID)));
  };

  function* post(): Task['steps'] {
    const queued = held();
    if (!queued?.dirty || queued.forBackup || queued.syncing) return;
    dispatch(postMissionData(MISSION));
    try {
      const copy = yield* ask(server.fetch);
      if (!copy) return;
      merge(copy);
      const current = held();
      const isInTwoSteps = current && hasProgressToSend(toCopy(current), copy, USER);
      for (const isFirst of isInTwoSteps ? [true, false] : [false]) {
        const result = held();
        if (!result?.dirty || result.forBackup) return;
        write();
        const sent = isFirst ? { ...result, status: MissionStatus.DONE_FLYING, actualEndTime: undefined } : result;
        const isCompletion = isSentAsCompletion(sent);
        const reply = yield* ask(() =>
          isCompletion
            ? server.putComplete(toCompletionCommand(toCopy(sent)))
            : server.putFlying(toFlyingCommand(toCopy(sent), copy, USER)),
        );
        if (!reply) return;
        if (reply === 'refused') {
          const again = yield* ask(server.fetch);
          if (!again) return;
          return merge(again);
        }
        dispatch(uploadMissionDone(reply, sent));
        if (!isCompletion) merge(reply);
      }
    } finally {
      dispatch(updateSyncingStatusForMission(MISSION, false));
    }
  }

  function* refresh(): Task['steps'] {
    const copy = yield* ask(server.fetch);
    if (!copy) return;
    const isListed = isCalm || chance(0.9); // the fetch of a mission that the list lacks may fail
    dispatch(updateMissions(isListed ? [copy] : [], DEVICE_ID));
  }

  function* upload({ body, issuedAt, sender }: MissionDiscussion): Task['steps'] {
    const mark = (status: MissionMessageType, answer?: MissionDiscussion) =>
      dispatch(updateMissionDiscussionsUploadingStatus(MISSION, status, body, issuedAt, answer));
    mark(MissionMessageType.UPLOADING);
    write();
    const answer = yield* ask(() => server.postMessage(body, sender));
    mark(answer ? MissionMessageType.UPLOADED : MissionMessageType.REQUIRES_UPLOADING, answer);
  }

  function* fetchMessages(): Generator<Exchange, boolean, unknown> {
    const copy = yield* ask(server.fetch);
    if (copy) dispatch(storeRemoteMissionDiscussions(MISSION, copy.discussions ?? []));
    return Boolean(copy);
  }

  function* syncMessages(): Task['steps'] {
    const waiting = () => messagesToSendAgain(held()?.discussions);
    const areIn = (list: MissionDiscussion[]) => (message: MissionDiscussion) =>
      list.some(({ issuedAt }) => issuedAt === message.issuedAt);
    const failed = waiting();
    if (failed.length) {
      if (!(yield* fetchMessages())) return;
      // Only this list shows which messages have to be sent again. One that now waits for another may have arrived.
      for (const message of waiting().filter(areIn(failed))) if (areIn(waiting())(message)) yield* upload(message);
    }
    yield* fetchMessages();
  }

  const kill = () => {
    for (const { exchange, reply } of tasks) if (exchange && !reply && chance(0.5)) exchange();
    tasks = [];
    const stored: MissionResultsState = JSON.parse(disk);
    state = { ...stored, missionResults: stored.missionResults.map(clearInterruptedMarks) };
    diary.kill();
    office.corrections.clear();
  };

  // ---- the network: a request or a reply may get lost or wait while others go on
  const goOn = () => {
    if (!tasks.length) return;
    const task = pick(tasks);
    const resume = (value?: unknown) => {
      const { done, value: exchange } = task.steps.next(value);
      Object.assign(task, { exchange, reply: undefined });
      if (done) tasks = tasks.filter((other) => other !== task);
    };
    const isLost = !isCalm && chance(0.2);
    if (!task.exchange || isLost) resume();
    else if (task.reply) resume(task.reply.value);
    else task.reply = { value: task.exchange() };
  };

  // ---- the people
  const actAsCrew = createCrew(random, diary, {
    dispatch,
    sendMessage: (message) => start(`message ${message.issuedAt}`, () => upload(message)),
  });
  const office = createOffice(random, server, { held, refresh: () => start('refresh', refresh) });

  for (let i = 0; i < 90; i++) {
    const drawn = random.next();
    const result = held();
    if (drawn < 0.2) {
      if (!result || result.forBackup) continue;
      office.giveWay();
      actAsCrew(result);
    } else if (drawn < 0.24) office.act();
    else if (drawn < 0.27) kill();
    else if (drawn < 0.45) write();
    else if (drawn < 0.5) start('post', post);
    else if (drawn < 0.525) start('refresh', refresh);
    else if (drawn < 0.55) start('messages', syncMessages);
    else goOn();
  }
  write();
  isCalm = true;
  for (let round = 0; round < 12; round++) {
    start('post', post);
    start('refresh', refresh);
    start('messages', syncMessages);
    while (tasks.length) goOn();
  }
  return judge({ diary, server, result: held(), office });
};

test('whatever is lost, late or interrupted, the server ends up with all that the crew did, exactly once', async () => {
  expect(await playSeeds(300, replay)).toEqual({});
}, 10_000_000);
