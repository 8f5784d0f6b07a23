import { IDBFactory } from 'fake-indexeddb';
import { refreshMissionList } from '@/features/missions/actions/list';
import { isLater, millisecondsBetween, nowToTheSecond } from '@/features/missions/rules/instants';
import { isHeldElsewhere } from '@/features/missions/rules/primaryDevice';
import { compareMissionStatus } from '@/features/missions/rules/status';
import { getMissionList } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultList } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { updateIsAutoSync } from '@/features/settings/actions';
import { minute } from '@/testing/builders';
import { saveInstantForm } from '@/testing/instantPhone';
import { createDiary } from '@/testing/replay/diary';
import type { startInstantCrewPhone } from '@/testing/replay/instantCrewPhone';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import type { MissionServer } from '@/testing/replay/server';
import * as actions from '../actions';
import { getButtonContent } from '../rules/screen/stepContent';
import { stepsOf } from '../rules/steps';

const { ON_SITE, FLYING, DONE_FLYING, COMPLETED } = MissionStatus;

/** Creates a phone with its own disk and its own copy of the app in memory. */
const buyPhone = (deviceId: string) => {
  const own = { deviceId, disk: new IDBFactory() };
  const app = {} as { start: typeof startInstantCrewPhone; network: typeof window.device.network };
  jest.isolateModules(() => {
    app.start = require('@/testing/replay/instantCrewPhone').startInstantCrewPhone;
    app.network = window.device.network;
  });
  return { ...own, ...app };
};
const FIRST = buyPhone('device-1');
const SECOND = buyPhone('device-2');

const toNumber = (time: string | null | undefined) => Date.parse(time ?? '');

/** Plays one instant mission that is open on two phones. Each press comes after all earlier requests have arrived. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  const random = createRandom(seed);
  const { chance, next, pick } = random;
  const servers: MissionServer[] = [];
  const faults = new Set<string>();
  /** The phones that have taken off on their own, as in manual mode. The mission then lasts until the last landing. */
  const takeOffsAlone = new Set<unknown>();
  const landingsAlone = new Set<number>();
  /** The ends that follow from corrected durations. Each of them may be the final one. */
  const corrected = new Set<number>();
  /** Whether a correction has been stored. An app that ends at once loses what it has not written yet. */
  let isCorrectionKept = false;

  const take = async ({ deviceId, disk, network, start }: typeof FIRST) => {
    Object.assign(globalThis, { indexedDB: disk });
    Object.assign(window.device, { network });
    const phone = await start(random, { deviceId, servers, diary: createDiary() });
    const inHand = () => Object.assign(window.device, { network });
    const act = () => {
      phone.dispatch(actions.updateInstantMissionDetailsError(null));
      const running = phone.select(getInstantMissionResult);
      const mission = servers[0]?.mission;
      // While the mission was open, both flights were merged into one.
      const copies = [running, ...phone.select(getMissionResultList)];
      const hasFlownAlone = copies.some((copy) => copy?.actualStartTime !== mission?.actualStartTime);
      // Without a connection or the primary role, the landing is refused but keeps its time for the next press.
      const isRefused = !phone.network.isOnline || Boolean(mission && isHeldElsewhere(mission, deviceId));
      const isLandingUnknown = running?.status === FLYING && isRefused;
      if (takeOffsAlone.has(phone) || isLandingUnknown) landingsAlone.add(toNumber(nowToTheSecond()));
      if (running?.forBackup && !hasFlownAlone) faults.add('backup without cause');
      const listed = phone.select(getMissionList)[0];
      if (!running) return listed && phone.dispatch(actions.updateInstantMissionBasedOnStatus(listed.id));
      if (running.forDelete) return phone.dispatch(actions.completeAndWipeInstantMission(running.id));
      if (running.takenOver) return phone.dispatch(actions.takeOverInstantMission());
      if (mission?.status === ON_SITE && phone.network.isOnline && chance(0.3))
        return phone.dispatch(saveInstantForm(running, String(Date.now())));
      if (running.status === DONE_FLYING && chance(0.2))
        return phone.dispatch(saveInstantForm(running, String(Date.now())));
      if (running.status === DONE_FLYING && chance(0.3)) {
        // Keep the end in the past: otherwise a press on the other phone would be earlier and count as the landing.
        const elapsed = millisecondsBetween(running.actualStartTime, nowToTheSecond()) / 1000;
        phone.dispatch(actions.correctInstantDuration(running.id, Math.ceil(next() * elapsed)));
        corrected.add(toNumber(phone.select(getInstantMissionResult)?.actualEndTime));
        return undefined;
      }
      return phone.dispatch(getButtonContent(running).action);
    };
    return { phone, inHand, act };
  };
  const crews = [await take(FIRST), await take(SECOND)];

  let before = { status: ON_SITE } as DisplayableMission;
  const runOut = async () => {
    do
      for (const { phone, inHand } of crews) {
        inHand();
        await phone.settle();
      }
    while (crews[0]?.phone.goOn()); // both phones share the clock
    jest.setSystemTime(Date.now() + 1000);
    for (const { phone } of crews) {
      isCorrectionKept ||= phone.select(getMissionResultList).some((result) => result.correctedEnd);
      const running = phone.select(getInstantMissionResult);
      const steps = running && stepsOf(running.status);
      if (steps && steps.step !== running.step) faults.add('another step shown');
      const isAlone = running?.actualStartTime !== servers[0]?.mission.actualStartTime;
      if (running?.status === FLYING && isAlone) takeOffsAlone.add(phone);
    }
    const { mission } = servers[0] ?? {};
    if (!mission) return;
    if (before.actualStartTime && isLater(mission.actualStartTime, before.actualStartTime)) faults.add('started again');
    const isLaterLanding = before.actualEndTime && isLater(mission.actualEndTime, before.actualEndTime);
    const end = toNumber(mission.actualEndTime);
    if (isLaterLanding && !landingsAlone.has(end) && !corrected.has(end)) faults.add('landed again');
    if (compareMissionStatus(mission.status, before.status) < 0) faults.add('set back');
    before = { ...mission };
  };

  crews[1]?.phone.dispatch(actions.startInstantMission());
  await runOut();
  for (let i = 0; i < 60; i++) {
    const { phone, inHand, act } = pick(crews);
    inHand();
    const drawn = next();
    if (drawn < 0.6) act();
    else if (drawn < 0.72) phone.connect(!phone.network.isOnline);
    else if (drawn < 0.8) phone.dispatch(updateIsAutoSync(chance(0.5)));
    else if (drawn < 0.9) phone.dispatch(refreshMissionList());
    else phone.kill();
    await runOut();
  }
  for (let round = 0; round < 12; round++)
    for (const { phone, inHand, act } of crews) {
      inHand();
      phone.calmDown();
      phone.dispatch(updateIsAutoSync(true));
      phone.dispatch(refreshMissionList());
      await runOut();
      act();
      await runOut();
    }
  if (servers.length !== 1) faults.add('a second mission');
  if (before.status !== COMPLETED) faults.add('never completed');
  // A late landing cannot be told from a correction. A correction of a flight that needs a backup is kept for that.
  const end = toNumber(before.actualEndTime);
  const copies = crews.flatMap(({ phone }) => phone.select(getMissionResultList));
  const isTold =
    landingsAlone.has(end) || corrected.has(end) || copies.some((copy) => copy.forBackup && copy.correctedEnd);
  if (isCorrectionKept && !isTold) faults.add('duration lost');
  for (const { phone } of crews)
    if (phone.select(getMissionResultList).some(({ dirty, forBackup }) => dirty && !forBackup))
      faults.add('never finished');
  return [...faults];
};

afterEach(() => {
  jest.useRealTimers();
});

test('whichever of two phones is used, an instant mission is started, landed and ended once', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
