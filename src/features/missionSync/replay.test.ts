import { setImmediate } from 'node:timers/promises'; // the real one, also while the clock is a fake
import { delay } from 'es-toolkit';
import { stateFiles } from '../../platform/stateFiles';
import { getAsyncState } from '../../store/rootState';
import { buildApproval, buildDeviceEntry, buildMission, DEVICE_ID, minute } from '../../testing/builders';
import { lostReply, type ServerCall, silence, startFakeServer } from '../../testing/fakeServer';
import { missionRoutes } from '../../testing/missionRoutes';
import { createCrew } from '../../testing/replay/crew';
import { createDiary } from '../../testing/replay/diary';
import { createRandom } from '../../testing/replay/random';
import { createMissionServer } from '../../testing/replay/server';
import { judge } from '../../testing/replay/verdict';
import { signedIn, startApp } from '../../testing/startApp';
import { checkDeviceConnection, updateDeviceInfo } from '../device/actions';
import { refreshMissionList, updateMissions } from '../missions/actions/list';
import { syncMissionDiscussions } from '../missions/actions/sync';
import { newRemoteMissionToMissionResult } from '../missions/rules/conversion';
import { getMissionResultById } from '../missions/selectors/results';
import { MissionStatus } from '../missions/types';
import { missionSyncRoot } from './sagas/root';

const RUNS = Number(process.env.REPLAY_RUNS ?? 20);
const FIRST_SEED = Number(process.env.REPLAY_SEED ?? Date.now() % 1e9);
const MISSION = 1;

/** Long enough for everything that waits for the device's files. */
const settle = async () => {
  for (let i = 0; i < 60; i++) await setImmediate();
};

const write = stateFiles.write;

/** One mission between the app and the server: what is done, sent, lost, edited and ended is drawn from the seed. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  const random = createRandom(seed);
  const { chance, pick } = random;
  const diary = createDiary();
  const platform = createMissionServer(
    buildMission({
      id: MISSION,
      status: MissionStatus.FLYING,
      approvals: [buildApproval()],
      devices: [buildDeviceEntry()],
    }),
  );
  let isCalm = false;
  let isOnline = true;

  // ---- the network: a request or a reply may get lost or wait while others go on
  const onTheirWay = new Set<() => unknown>();
  const carry = (exchange: (call: ServerCall) => unknown) => async (call: ServerCall) => {
    const apply = () => exchange(call);
    const isLost = () => !isCalm && (!isOnline || chance(0.1));
    onTheirWay.add(apply);
    await delay(pick([5, 50, 2000]));
    if (!onTheirWay.delete(apply) || call.end || isLost()) return lostReply;
    const reply = apply();
    if (!isCalm && chance(0.02)) return silence();
    await delay(pick([5, 50, 2000]));
    return isLost() ? lostReply : reply;
  };
  startFakeServer(
    Object.fromEntries(Object.entries(missionRoutes(platform)).map(([route, answer]) => [route, carry(answer)])),
  );

  // ---- the device
  let isEnded = false;
  jest.spyOn(stateFiles, 'write').mockImplementation(async (name, text) => {
    if (isEnded) return;
    await write(name, text);
    if (name === 'MissionResultsReducer') diary.write();
  });
  let phone = await startApp([missionSyncRoot], signedIn);
  const held = () => phone.select((state) => getMissionResultById(state, MISSION));
  phone.dispatch(updateMissions([platform.fetch()], DEVICE_ID));

  /** The app is gone at once: what it had not written is lost, and what it had sent may still arrive. */
  const kill = async () => {
    for (const apply of onTheirWay) if (chance(0.5)) apply();
    onTheirWay.clear();
    jest.clearAllTimers();
    isEnded = true;
    phone = await startApp([missionSyncRoot]);
    isEnded = false;
    diary.kill();
    corrections.clear();
    phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    phone.dispatch(checkDeviceConnection(isOnline));
  };
  const goOn = () => {
    if (jest.getTimerCount() > 0) jest.advanceTimersToNextTimer();
  };
  const changeConnection = () => {
    isOnline = !isOnline;
    phone.dispatch(checkDeviceConnection(isOnline));
  };

  // ---- the people
  const actAsCrew = createCrew(random, diary, {
    dispatch: (action) => phone.dispatch(action),
    sendMessage: () => {},
  });
  const isUpToDate = () => held()?.modificationTime === platform.mission.modificationTime;
  /** Pilots that the office has corrected, by flight. Unsent work wins over an edit that the device has not seen. */
  const corrections = new Map<number, number>();
  let cancelledByOffice = false;
  const actAsOffice = () => {
    const { status, sorties } = platform.mission;
    const isOpen = status === MissionStatus.FLYING || status === MissionStatus.DONE_FLYING;
    if (status === MissionStatus.COMPLETED && chance(0.3)) platform.edit({ status: MissionStatus.FINALISED });
    else if (isOpen && chance(0.03)) {
      platform.edit({ status: MissionStatus.CANCELLED });
      cancelledByOffice = true;
    } else if (sorties.length && isUpToDate() && !held()?.dirty && !held()?.syncing) {
      const sortie = pick(sorties);
      corrections.set(sortie.id, platform.correctPilot(sortie));
      phone.dispatch(refreshMissionList()); // seldom seen in time otherwise
    } else platform.edit({ name: `Survey ${random.next()}` });
  };

  for (let i = 0; i < 120; i++) {
    const drawn = random.next();
    const result = held();
    if (drawn < 0.15) {
      if (!result || result.forBackup) continue;
      if (!isUpToDate()) corrections.clear();
      actAsCrew(result);
    } else if (drawn < 0.18) actAsOffice();
    else if (drawn < 0.2) await kill();
    else if (drawn < 0.22) changeConnection();
    else if (drawn < 0.24) phone.dispatch(refreshMissionList());
    else if (drawn < 0.26) phone.dispatch(syncMissionDiscussions(MISSION));
    else goOn();
    await settle();
  }
  isCalm = true;
  isOnline = true;
  phone.dispatch(checkDeviceConnection(true));
  for (let round = 0; round < 5; round++) {
    phone.dispatch(refreshMissionList());
    phone.dispatch(syncMissionDiscussions(MISSION));
    await settle();
    while (jest.getTimerCount() > 0) {
      goOn();
      await settle();
    }
  }

  // A finalised mission is no longer listed, and a copy without anything to send may go with it.
  const isGone = !held() && platform.mission.status === MissionStatus.FINALISED;
  const result = isGone ? newRemoteMissionToMissionResult(platform.fetch(), DEVICE_ID) : held();
  const faults = judge({ diary, server: platform, result, cancelledByOffice, corrections });
  const { missionResults, missionList } = phone.select(getAsyncState);
  const isResting = !result?.syncing && result?.syncStatus !== 'syncing';
  if (!isResting || [missionResults, missionList].some((flags) => Object.values(flags).includes(true)))
    faults.push('a mark of running work');
  return faults;
};

afterEach(() => {
  jest.useRealTimers();
});

// For minutes by hand: REPLAY_RUNS=10000 REPLAY_SEED=1 npx jest missionSync/replay
test('whatever gets lost, late or cut off, the server ends with all that the crew did, once', async () => {
  process.stdout.write(`replay of the sync: ${RUNS} runs from seed ${FIRST_SEED}\n`);
  const failed: { [fault: string]: number[] } = {};
  for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++)
    for (const fault of await replay(seed)) failed[fault] = [...(failed[fault] ?? []), seed];
  expect(failed).toEqual({});
}, 10_000_000);
