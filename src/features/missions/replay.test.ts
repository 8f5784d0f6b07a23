import type { UnknownAction } from '@reduxjs/toolkit';
import { buildApproval, buildDeviceEntry, buildMission, DEVICE_ID } from '../../testing/builders';
import { createCrew } from '../../testing/replay/crew';
import { createDiary } from '../../testing/replay/diary';
import { createRandom } from '../../testing/replay/random';
import { createMissionServer, type Upload } from '../../testing/replay/server';
import { judge } from '../../testing/replay/verdict';
import { filterFormResponsesForSync } from '../documentation/rules/sync';
import type { FormResponsesByStep } from '../documentation/types';
import { ApprovalStatus } from '../planMission/types';
import { updateMissionResult, updateMissionResultForBackup } from './actions/copies';
import { updateMissions } from './actions/list';
import {
  postMissionData,
  storeRemoteMissionDiscussions,
  updateMissionDiscussionsUploadingStatus,
  updateSyncingStatusForMission,
  uploadMissionDone,
} from './actions/sync';
import { missionResultsReducer } from './reducer/results';
import { prepareSyncMissions } from './rules/changes';
import { clearInterruptedMarks } from './rules/interruptedMarks';
import { mergeServerMission } from './rules/mergeMissionResult';
import { messagesToSendAgain } from './rules/messages';
import { isCutOff } from './rules/ownEnd';
import {
  type DisplayableMission,
  initialMissionResultsState,
  type MissionDiscussion,
  MissionMessageType,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
} from './types';

const RUNS = Number(process.env.REPLAY_RUNS ?? 300);
const FIRST_SEED = Number(process.env.REPLAY_SEED ?? Date.now() % 1e9);
const MISSION = 1;

type Exchange = () => unknown;
type Task = {
  name: string;
  steps: Generator<Exchange, void, unknown>;
  exchange?: Exchange;
  reply?: { value: unknown };
};

/** One exchange with the server. Undefined when the request or its reply got lost. */
function* ask<T>(exchange: () => T): Generator<Exchange, T | undefined, unknown> {
  return (yield exchange) as T | undefined;
}

/** The platform keeps the last answer of a form, the device has the newest first. */
const toSend = (responses: FormResponsesByStep) =>
  Object.fromEntries(
    Object.entries(filterFormResponsesForSync(responses)).map(([step, list]) => [step, [...(list ?? [])].reverse()]),
  );

const toUpload = (sent: MissionResult): Upload => ({
  ...sent,
  sorties: sent.sorties.map((sortie) => ({ ...sortie, formResponses: toSend(sortie.formResponses) })),
  formResponses: toSend(sent.formResponses),
  acceptedApprovals: (sent.approvalConditions ?? [])
    .filter(({ approvalConditionsAccepted }) => approvalConditionsAccepted)
    .map(({ id }) => id),
});

/** One mission between a device and the server: what is done, sent, lost, edited and ended is drawn from the seed. */
const replay = (seed: number) => {
  const random = createRandom(seed);
  const { chance, pick } = random;
  const diary = createDiary();
  const server = createMissionServer(
    buildMission({
      id: MISSION,
      status: MissionStatus.FLYING,
      approvals: [buildApproval()],
      devices: [buildDeviceEntry()],
    }),
  );
  let isCalm = false;
  /** Pilots that the office has corrected, by flight. Unsent work wins over an edit that the device has not seen. */
  const corrections = new Map<number, number>();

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

  const isUpToDate = () => held()?.modificationTime === server.mission.modificationTime;
  const merge = (copy: DisplayableMission) => {
    const result = held();
    if (result) dispatch(updateMissionResult(mergeServerMission(copy, result, DEVICE_ID)));
  };
  const flagIfCutOff = (copy: DisplayableMission) => {
    const result = held();
    const isClosed = [MissionStatus.CANCELLED, MissionStatus.FINALISED].includes(copy.status);
    if (result && isClosed && isCutOff(copy, result)) dispatch(updateMissionResultForBackup(MISSION, true));
  };

  /** Acceptances travel with the progress of a mission, not with its completion. */
  const needsTwoSteps = (copy: DisplayableMission, result?: MissionResult) =>
    result?.status === MissionStatus.COMPLETED &&
    copy.status !== MissionStatus.COMPLETED &&
    copy.approvals.some(
      ({ id, status }) =>
        status === ApprovalStatus.APPROVED &&
        result.approvalConditions?.some((condition) => condition.id === id && condition.approvalConditionsAccepted),
    );

  function* post(): Task['steps'] {
    const queued = held();
    if (!queued?.dirty || queued.forBackup || queued.syncing) return;
    dispatch(postMissionData(MISSION));
    try {
      const copy = yield* ask(server.fetch);
      if (!copy) return;
      pick([merge, merge, flagIfCutOff, () => {}])(copy); // a sync merges first, a step only looks
      for (const isFirst of needsTwoSteps(copy, held()) ? [true, false] : [false]) {
        const result = held();
        if (!result?.dirty || result.forBackup) return;
        write();
        const sent = isFirst ? { ...result, status: MissionStatus.DONE_FLYING, actualEndTime: undefined } : result;
        const isCompletion = sent.status === MissionStatus.COMPLETED;
        const reply = yield* ask(() => (isCompletion ? server.putComplete : server.putFlying)(toUpload(sent)));
        if (!reply) return;
        if (reply === 'refused') {
          const again = yield* ask(server.fetch);
          if (!again) return;
          flagIfCutOff(again);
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
    const { missionList, missionsForBackup } = prepareSyncMissions({
      serverMissions: isListed ? [copy] : [],
      specificServerMissions: [],
      previousMissionResults: state.missionResults,
    });
    if (missionsForBackup.length) dispatch(updateMissionResultForBackup(MISSION, true));
    dispatch(updateMissions(missionList, DEVICE_ID));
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
      // Only this list tells which have to go again: one that waits for another now may have arrived.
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
    corrections.clear();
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
  let cancelledByOffice = false;
  const actAsOffice = () => {
    const { status, sorties } = server.mission;
    const isOpen = status === MissionStatus.FLYING || status === MissionStatus.DONE_FLYING;
    if (status === MissionStatus.COMPLETED && chance(0.3)) server.edit({ status: MissionStatus.FINALISED });
    else if (isOpen && chance(0.03)) {
      server.edit({ status: MissionStatus.CANCELLED });
      cancelledByOffice = true;
    } else if (sorties.length && isUpToDate() && !held()?.dirty && !tasks.some(({ name }) => name === 'post')) {
      const sortie = pick(sorties);
      corrections.set(sortie.id, server.correctPilot(sortie));
      start('refresh', refresh); // seldom seen in time otherwise
    } else server.edit({ name: `Survey ${random.next()}` });
  };

  for (let i = 0; i < 90; i++) {
    const drawn = random.next();
    const result = held();
    if (drawn < 0.2) {
      if (!result || result.forBackup) continue;
      if (!isUpToDate()) corrections.clear();
      actAsCrew(result);
    } else if (drawn < 0.24) actAsOffice();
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
  return judge({ diary, server, result: held(), cancelledByOffice, corrections });
};

// For minutes by hand: REPLAY_RUNS=100000 REPLAY_SEED=1 npx jest replay
test('whatever gets lost, late or cut off, the server ends with all that the crew did, once', () => {
  process.stdout.write(`replay: ${RUNS} runs from seed ${FIRST_SEED}\n`);
  const failed: { [fault: string]: number[] } = {};
  for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++)
    for (const fault of replay(seed)) failed[fault] = [...(failed[fault] ?? []), seed];
  expect(failed).toEqual({});
});
