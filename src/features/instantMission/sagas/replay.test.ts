import type { UnknownAction } from '@reduxjs/toolkit';
import { isEqual, uniqWith } from 'es-toolkit';
import {
  getInstantMissionCalibrating,
  getInstantMissionLoading,
  getMissionResultsBackupLoading,
} from '@/features/asyncState/selectors';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { refreshMissionList } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getMissionById, getMissionList } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getMissionResultById,
  getMissionResultList,
} from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { updateIsAutoSync } from '@/features/settings/actions';
import { minute } from '@/testing/builders';
import { INSTANT_WATCHERS, readyToFlyInstantly, saveInstantForm } from '@/testing/instantPhone';
import { createDiary } from '@/testing/replay/diary';
import { handOver, handOverRoot } from '@/testing/replay/handOver';
import { CREATE_INSTANT, createInstantServer } from '@/testing/replay/instantServer';
import { startPhone } from '@/testing/replay/phone';
import { createPhotos } from '@/testing/replay/photos';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import type { MissionServer } from '@/testing/replay/server';
import * as actions from '../actions';
import { getInstantMissionError } from '../selectors';

const { ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED } = MissionStatus;

const WATCHERS = [...INSTANT_WATCHERS, attachmentsRoot, handOverRoot];

/** The state in which the mission on the server has to end. */
type Flown = { status: MissionStatus; start?: string; end?: string };

const hasEnded = ({ status }: Flown) => status === COMPLETED || status === CANCELLED;

/** The crew's work on one mission, which is identified by its name. */
type Facts = {
  /** The possible outcomes: more than one if a step was interrupted, or refused while its request was being sent. */
  outcomes: Flown[];
  /** The outcomes since the files were last written. If the app is killed, any of them may come back. */
  unwritten: Flown[];
  /** When the crew first pressed "Finish Flying". A kill may forget a press that was refused. */
  landing?: string;
};

const TOLD_AS_REFUSED = [
  ['Error on flying', FLYING],
  ['Error on finishing', DONE_FLYING],
] as const;

const isUpload = ({ name }: { name: string }) => /flying|complete|cancel/.test(name);
const joined = (...outcomes: Flown[][]) => uniqWith(outcomes.flat(), isEqual);

type Step = (missionId: MissionId) => UnknownAction;

/**
 * Plays instant missions with an app and a server. The seed decides what is pressed, photographed, lost and
 * interrupted.
 */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  const random = createRandom(seed);
  const { chance, next } = random;
  const platform = createInstantServer();
  const diary = createDiary();
  const photos = createPhotos(random, {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.state(),
    diary,
    missionOf: (id) => platform.servers.find(({ mission }) => mission.id === id)?.mission,
  });
  const facts = new Map<unknown, Facts>();
  const faults = new Set<string>();
  const cancelledByOffice = new Set<unknown>();
  /** The step under way. */
  let pressed: { id: MissionId; mission: Facts; step: Flown; hasLeft?: boolean; isWritten?: boolean } | undefined;
  /** The mission's outcomes at the time when each step was last pressed. */
  const beforeStep = new Map<unknown, { mission: Facts; outcomes: Flown[] }>();

  const noteOutcome = (end: 'taken' | 'refused' | 'uncertain') => {
    if (!pressed) return;
    const { mission, step } = pressed;
    const stepped = mission.outcomes.map((flown) => (hasEnded(flown) ? flown : { ...flown, ...step }));
    mission.unwritten = joined(mission.unwritten, mission.outcomes, stepped);
    if (end !== 'refused') mission.outcomes = end === 'taken' ? stepped : joined(mission.outcomes, stepped);
    pressed = undefined;
  };
  const phone = await startPhone(random, {
    watchers: WATCHERS,
    slices: readyToFlyInstantly(),
    traffic: {
      routes: { ...platform.routes, ...photos.routes },
      creates: ({ name, body }) => (name === CREATE_INSTANT ? (body as { name: string }).name : undefined),
      occupies: (call) => (isUpload(call) ? call.parts[0] : undefined),
      onRequest: (call) => {
        if (pressed && isUpload(call)) pressed.hasLeft = true;
      },
    },
    diary,
    onWritten: () => {
      for (const mission of facts.values()) mission.unwritten = [];
      if (pressed) pressed.isWritten = true;
    },
    onRestart: () => {
      for (const mission of facts.values()) {
        mission.outcomes = joined(mission.outcomes, mission.unwritten);
        mission.landing = undefined;
      }
      // An end is stored only once the server has been asked.
      if (pressed) noteOutcome(pressed.isWritten && !hasEnded(pressed.step) ? 'taken' : 'uncertain');
      photos.restart();
      phone.dispatch(actions.initInstantMissionScreen());
    },
  });
  const isBusy = () =>
    [getInstantMissionLoading, getInstantMissionCalibrating, getMissionResultsBackupLoading].some(phone.select);
  /** Whether an end has met a closed mission. The end is undone then, and the crew presses again in the backup. */
  const hasMetClosedMission = () => {
    if (!pressed || !hasEnded(pressed.step)) return false;
    const running = phone.select(getInstantMissionResult);
    const isInBackup = isServerId(pressed.id) && running && running.id !== pressed.id;
    // The office's cancellation closes a copy that has nothing left to send.
    const stored = phone.select((state) => getMissionResultById(state, pressed?.id));
    const isCalledOff = cancelledByOffice.has(stored?.id) && stored?.status === CANCELLED && !stored.dirty;
    return running?.forBackup || isInBackup || (isCalledOff && pressed.step.status === COMPLETED);
  };
  const look = () => {
    const message = phone.select(getInstantMissionError) ?? '';
    const refused = TOLD_AS_REFUSED.find(([text]) => message.startsWith(text))?.[1];
    // The screen may be released before the step has ended. The step then looks taken, and its refusal is reported
    // later.
    const late = beforeStep.get(refused);
    if (late) late.mission.outcomes = joined(late.mission.outcomes, late.outcomes);
    // By then the crew may have pressed the next step, which goes on.
    const isRefused = /No network|try again/.test(message) && (!refused || refused === pressed?.step.status);
    if (isRefused) noteOutcome(pressed?.hasLeft ? 'uncertain' : 'refused');
    else if (!isBusy()) noteOutcome(hasMetClosedMission() ? 'uncertain' : 'taken');
  };
  /** If the upload of a completion fails, the mission is back at its landing. Its backup goes on from there. */
  const noteUndoneCompletion = ({ id, status }: MissionResult) => {
    const mission = facts.get(phone.select((state) => getMissionById(state, id))?.name);
    const stored = phone.select((state) => getMissionResultById(state, id));
    if (!mission || status !== DONE_FLYING || stored?.status !== COMPLETED) return;
    const undone = mission.outcomes.map((flown) => (flown.status === COMPLETED ? { ...flown, status } : flown));
    mission.outcomes = joined(mission.outcomes, undone);
  };
  const backUp = () => {
    const running = phone.select(getInstantMissionResult);
    const marked = [running, ...phone.select(getMissionResultList)].find((copy) => copy?.forBackup);
    if (!marked) return false;
    if (marked === running) noteUndoneCompletion(running);
    phone.dispatch(updateMissionForBackUpIsFlying(marked === running));
    phone.dispatch(initMissionForBackUp(Number(marked.originalMissionId ?? marked.id)));
    return true;
  };
  const cancelAsOffice = () => {
    const server = platform.servers.findLast(({ mission }) => !hasEnded(mission));
    cancelledByOffice.add(server?.mission.id);
    server?.edit({ status: CANCELLED });
  };

  const act = async (value: string) => {
    phone.dispatch(actions.updateInstantMissionDetailsError(null));
    const running = phone.select(getInstantMissionResult);
    if ((running?.forBackup || chance(0.3)) && backUp()) return;
    if (!running) {
      facts.set(value, { outcomes: [{ status: ON_SITE }], unwritten: [] });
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
      diary.note(`answer of ${name}`, value);
      return phone.dispatch(saveInstantForm(running, value));
    }
    const step = (action: Step, flown: Flown) => {
      pressed = { id, mission, step: flown };
      beforeStep.set(flown.status, { mission, outcomes: mission.outcomes });
      phone.dispatch(action(id));
    };
    const canCancel = status === ON_SITE || status === FLYING;
    if (canCancel && chance(0.15)) step(actions.cancelInstantMission, { status: CANCELLED });
    else if (status === ON_SITE) step(actions.flyInstantMission, { status: FLYING, start: nowToTheSecond() });
    else if (status === FLYING) {
      mission.landing ??= running.landingTime ?? nowToTheSecond();
      step(actions.finishFlyingInstantMission, { status: DONE_FLYING, end: mission.landing });
    } else step(actions.completeInstantMission, { status: COMPLETED });
  };

  for (let i = 0; i < 200; i++) {
    if (seed % 4 === 0 && i > 40 && phone.network.hasRepliesUnderWay() && chance(0.1)) return handOver(random, phone);
    if (seed % 2 === 1 && chance(0.02)) cancelAsOffice();
    const drawn = next();
    if (drawn < 0.3 && !isBusy()) await act(`mission ${i}`);
    else if (drawn < 0.3 || drawn >= 0.39) phone.goOn();
    else if (drawn < 0.32) phone.kill();
    else if (drawn < 0.34) phone.dispatch(refreshMissionList());
    else if (drawn < 0.35) phone.dispatch(updateIsAutoSync(chance(0.5)));
    else phone.connect(!phone.network.isOnline);
    await phone.settle();
    look();
    jest.setSystemTime(Date.now() + 1000); // each press has its own time
  }
  phone.dispatch(updateIsAutoSync(true));
  phone.calmDown();
  for (let round = 0; round < 4; round++) {
    phone.dispatch(refreshMissionList());
    await phone.runOut(look);
    for (let left = facts.size; left > 0 && backUp(); left--) await phone.runOut(look);
  }

  const isUsed = ({ mission: { id, status, actualStartTime }, answers }: MissionServer) =>
    answers.size > 0 || actualStartTime || (status === CANCELLED && !cancelledByOffice.has(id));
  // A crew may have flown after its cancellation got no reply.
  const needsBackup = ({ mission: { id, status, actualEndTime } }: MissionServer) =>
    cancelledByOffice.has(id) || (status === CANCELLED && !actualEndTime);
  for (const [name, { outcomes }] of facts) {
    const copies = platform.servers.filter(({ mission }) => mission.name === name);
    // The mission and the backups that have continued it.
    const used = copies.filter(isUsed);
    if (new Set(used.map(({ mission }) => mission.originalMissionId ?? null)).size < used.length)
      faults.add('work in two missions');
    const { mission } = used.at(-1) ?? {};
    // If the office has cancelled the mission after everything was sent, the crew may not have made a backup.
    const isCalledOff = (mission ? used.slice(-1) : copies).some((copy) => cancelledByOffice.has(copy.mission.id));
    const fits = ({ status, start, end }: Flown) =>
      (isCalledOff ? status !== COMPLETED : status === (mission?.status ?? ON_SITE)) &&
      start === (mission?.actualStartTime ?? undefined) &&
      ((status !== DONE_FLYING && status !== COMPLETED) || end === mission?.actualEndTime);
    if (!outcomes.some(fits)) faults.add('a step lost, or one sent that was refused');
    const answer = used.flatMap(({ answers }) => answers.get('mission 61') ?? []).at(-1);
    if (!diary.allows(`answer of ${name}`, answer)) faults.add('answer lost');
    const sources = copies.flatMap((copy) => copy.mission.originalMissionId ?? []);
    if (!copies.filter((copy) => sources.includes(Number(copy.mission.id))).every(needsBackup))
      faults.add('backup without cause');
  }
  const results = phone.select(getMissionResultList);
  if (results.some(({ dirty, forBackup }) => dirty || forBackup)) faults.add('never finished');
  for (const records of [results, phone.select(getMissionList)])
    if (new Set(records.map(({ id }) => id)).size < records.length) faults.add('two records with one id');
  if (isBusy() || results.some(({ syncing }) => syncing)) faults.add('a mark of running work');
  return [...faults, ...phone.network.judge(), ...photos.judge()];
};

afterEach(() => {
  window.device.network.setOffline(false);
  jest.useRealTimers();
});

test('an instant mission reaches the server once and as it was flown, even if requests get lost or late', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
