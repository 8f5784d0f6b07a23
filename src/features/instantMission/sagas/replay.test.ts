import type { UnknownAction } from '@reduxjs/toolkit';
import { delay, isEqual, uniqWith } from 'es-toolkit';
import { getInstantMissionCalibrating, getInstantMissionLoading } from '@/features/asyncState/selectors';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { checkDeviceConnection, updateDeviceInfo } from '@/features/device/actions';
import { refreshMissionList } from '@/features/missions/actions/list';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getMissionById, getMissionList } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultList } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { updateIsAutoSync } from '@/features/settings/actions';
import { minute } from '@/testing/builders';
import { lostReply, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { INSTANT_WATCHERS, readyToFlyInstantly, saveInstantForm } from '@/testing/instantPhone';
import { settle } from '@/testing/pass';
import { createDiary } from '@/testing/replay/diary';
import { CREATE_INSTANT, createInstantServer } from '@/testing/replay/instantServer';
import { createPhotos } from '@/testing/replay/photos';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { signedIn, startApp } from '@/testing/startApp';
import * as actions from '../actions';
import { getInstantMissionError } from '../selectors';

const { ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED } = MissionStatus;

const WATCHERS = [...INSTANT_WATCHERS, attachmentsRoot];

/** What the server has to end with. */
type Flown = { status: MissionStatus; start?: string; end?: string };

const hasEnded = ({ status }: Flown) => status === COMPLETED || status === CANCELLED;

/** What the crew did with one mission, which is known by its name. */
type Facts = {
  /** More than one where a step was cut off, or refused while a request was on its way. */
  outcomes: Flown[];
  answer?: string;
  creations: number;
  lost: number;
};

type Step = (missionId: MissionId) => UnknownAction;

/** Instant missions between the app and the server: what is pressed, photographed, lost and cut off is drawn from the seed. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  const random = createRandom(seed);
  const { chance, pick, next } = random;
  const platform = createInstantServer();
  const photos = createPhotos(random, {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.store.getState(),
    missionOf: (id) => platform.servers.find(({ mission }) => mission.id === id)?.mission,
  });
  const facts = new Map<unknown, Facts>();
  const faults = new Set<string>();
  let isCalm = false;
  let isOnline = true;
  let life = 0;
  /** The step under way. */
  let pressed: { mission: Facts; step: Flown; hasLeft?: boolean } | undefined;

  const open = new Set<string>();
  const carry = (exchange: (call: ServerCall) => unknown) => async (call: ServerCall) => {
    const born = life;
    const isLost = () => born !== life || call.end || (!isCalm && (!isOnline || chance(0.1)));
    const name = call.name === CREATE_INSTANT && (call.body as { name: string }).name;
    const isUpload = /flying|complete|cancel/.test(call.name);
    const record = `${life} ${name || call.parts[0]}`;
    if (/[0-9a-f]{8}-[0-9a-f]{4}/.test(call.name)) faults.add('text id sent');
    if (name || isUpload) {
      if (open.has(record)) faults.add('two requests for one mission at once');
      open.add(record);
    }
    if (pressed && isUpload) pressed.hasLeft = true;
    await delay(pick([5, 50, 2000]));
    const reply = isLost() ? lostReply : exchange(call);
    // It counts as lost until the phone has it.
    const mission = reply === lostReply ? undefined : facts.get(name);
    if (mission) Object.assign(mission, { creations: mission.creations + 1, lost: mission.lost + 1 });
    await delay(pick([5, 50, 2000]));
    if (name || isUpload) open.delete(record);
    if (isLost()) return lostReply;
    // An online start would wait for ever.
    if (!isCalm && !name && chance(0.02)) return silence();
    if (mission) mission.lost -= 1;
    return reply;
  };
  const routes = { ...platform.routes, ...photos.routes };
  startFakeServer(Object.fromEntries(Object.entries(routes).map(([route, answer]) => [route, carry(answer)])));

  const connect = (isConnected: boolean) => {
    isOnline = isConnected;
    const { fetch } = window;
    window.device.network.setOffline(!isOnline);
    window.fetch = fetch; // the fake server's, which takes the photos
    phone.dispatch(checkDeviceConnection(isOnline));
  };
  const noteOutcome = (isRefused: boolean, isCutOff = false) => {
    if (!pressed) return;
    const { mission, step, hasLeft } = pressed;
    const stepped = mission.outcomes.map((flown) => (hasEnded(flown) ? flown : { ...flown, ...step }));
    // An end is stored only once the server has been asked.
    const isUncertain = (isRefused && hasLeft) || (isCutOff && hasEnded(step));
    if (isUncertain) mission.outcomes = uniqWith([...mission.outcomes, ...stepped], isEqual);
    else if (!isRefused) mission.outcomes = stepped;
    pressed = undefined;
  };
  let phone = await startApp(WATCHERS, readyToFlyInstantly());
  connect(true);
  const restart = async () => {
    life += 1;
    noteOutcome(false, true);
    const now = Date.now();
    jest.clearAllTimers(); // it also sets the clock back
    jest.setSystemTime(now);
    phone = await startApp(WATCHERS);
    photos.restart();
    phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    connect(isOnline);
    phone.dispatch(actions.initInstantMissionScreen());
  };
  const isBusy = () => phone.select(getInstantMissionLoading) || phone.select(getInstantMissionCalibrating);
  const look = async () => {
    await settle();
    const isRefused = /No network|try again/.test(phone.select(getInstantMissionError) ?? '');
    if (isRefused || !isBusy()) noteOutcome(isRefused);
  };

  const act = async (value: string) => {
    phone.dispatch(actions.updateInstantMissionDetailsError(null));
    const running = phone.select(getInstantMissionResult);
    if (!running) {
      facts.set(value, { outcomes: [{ status: ON_SITE }], creations: 0, lost: 0 });
      phone.dispatch(actions.updateInstantMissionName(value));
      return phone.dispatch(actions.startInstantMission());
    }
    const { id, status, forDelete } = running;
    const name = phone.select((state) => getMissionById(state, id))?.name;
    const mission = facts.get(name);
    if (forDelete) return phone.dispatch(actions.completeAndWipeInstantMission(id));
    if (!mission) return faults.add('a running mission that is not listed');
    if (status === CANCELLED) return phone.dispatch(actions.cancelInstantMission(id));
    if (chance(0.25)) return photos.act({ id, sorties: [] }, String(name));
    if (!mission.outcomes.some(hasEnded) && chance(0.35)) {
      mission.answer = value;
      return phone.dispatch(saveInstantForm(running, value));
    }
    const step = (action: Step, flown: Flown) => {
      pressed = { mission, step: flown };
      phone.dispatch(action(id));
    };
    const canCancel = status === ON_SITE || status === FLYING;
    if (canCancel && chance(0.15)) step(actions.cancelInstantMission, { status: CANCELLED });
    else if (status === ON_SITE) step(actions.flyInstantMission, { status: FLYING, start: nowToTheSecond() });
    else if (status === FLYING)
      step(actions.finishFlyingInstantMission, { status: DONE_FLYING, end: nowToTheSecond() });
    else step(actions.completeInstantMission, { status: COMPLETED });
  };
  const goOn = () => jest.getTimerCount() > 0 && jest.advanceTimersToNextTimer();

  for (let i = 0; i < 200; i++) {
    const drawn = next();
    if (drawn < 0.3 && !isBusy()) await act(`mission ${i}`);
    else if (drawn < 0.3 || drawn >= 0.39) goOn();
    else if (drawn < 0.32) await restart();
    else if (drawn < 0.34) phone.dispatch(refreshMissionList());
    else if (drawn < 0.35) phone.dispatch(updateIsAutoSync(chance(0.5)));
    else connect(!isOnline);
    await look();
    jest.setSystemTime(Date.now() + 1000); // each press has its own time
  }
  isCalm = true;
  phone.dispatch(updateIsAutoSync(true));
  connect(true);
  for (let round = 0; round < 4; round++) {
    phone.dispatch(refreshMissionList());
    do await look();
    while (goOn() !== false);
  }

  const results = phone.select(getMissionResultList);
  for (const [name, { outcomes, answer, creations, lost }] of facts) {
    if (creations > lost + 1) faults.add('created twice');
    const copies = platform.servers.filter(({ mission }) => mission.name === name);
    const used = copies.filter(({ mission, answers }) => mission.status !== ON_SITE || answers.size > 0);
    if (used.length > 1) faults.add('work in two missions');
    const { mission, answers } = used[0] ?? {};
    const fits = ({ status, start, end }: Flown) =>
      status === (mission?.status ?? ON_SITE) &&
      start === (mission?.actualStartTime ?? undefined) &&
      (status !== COMPLETED || end === mission?.actualEndTime);
    if (!outcomes.some(fits)) faults.add('a step lost, or one sent that was refused');
    const isKept = results.some(({ id, forBackup }) => id === mission?.id && forBackup);
    if (!isKept && answer !== answers?.get('mission 61')) faults.add('answer lost');
  }
  // A crew that got no reply to its cancellation may have gone on.
  const hasGoneOn = ({ id, status, dirty }: MissionResult) =>
    (dirty || status !== ON_SITE) &&
    platform.servers.some(({ mission }) => mission.id === id && mission.status === CANCELLED && !mission.actualEndTime);
  if (results.some((result) => result.forBackup && !hasGoneOn(result))) faults.add('backup without cause');
  if (results.some(({ dirty, forBackup }) => dirty && !forBackup)) faults.add('never finished');
  for (const records of [results, phone.select(getMissionList)])
    if (new Set(records.map(({ id }) => id)).size < records.length) faults.add('two records with one id');
  if (isBusy() || results.some(({ syncing }) => syncing)) faults.add('a mark of running work');
  return [...faults, ...photos.judge(createDiary(), false)];
};

afterEach(() => {
  window.device.network.setOffline(false);
  jest.useRealTimers();
});

test('whatever gets lost, late or cut off, an instant mission stands on the server once, as it was flown', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
