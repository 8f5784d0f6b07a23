import { IDBFactory } from 'fake-indexeddb';
import { getMissionResultsSyncing } from '@/features/asyncState/selectors';
import { refreshMissionList, retrySyncMission, selectMission, updateMissions } from '@/features/missions/actions/list';
import { isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { getCurrentMissionResult, getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import { buildApproval, buildMission, buildPerson, buildServerSortie, minute } from '@/testing/builders';
import type { startCrewPhone } from '@/testing/replay/crewPhone';
import { createDiary } from '@/testing/replay/diary';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { createMissionServer } from '@/testing/replay/server';
import { judgeSharedMission } from '@/testing/replay/sharedMission';
import { createStepCrew } from '@/testing/replay/stepCrew';
import { MissionSubStep } from './types';

const MISSION = 1;
/** Milliseconds from a slide to its claim of the primary role: the phone looks at the mission first. */
const CLAIM_TIME = 25_000;
/** From the look at who flies the mission to the claim's arrival: of two in this time neither knows of the other. */
const WAY = 5000;

/** Each phone has its own disk, and its own copy of the app with all that this holds in memory. */
const buyPhone = (deviceId: string, firstName: string, personId: number) => {
  const app = {} as { start: typeof startCrewPhone };
  jest.isolateModules(() => {
    app.start = require('@/testing/replay/crewPhone').startCrewPhone;
    window.device.position.set({ latitude: -34, longitude: 151 });
  });
  return { ...app, deviceId, owner: buildPerson({ id: personId, firstName }), disk: new IDBFactory() };
};
const ADAS = buyPhone('device-1', 'Ada', 11);
const BENS = buyPhone('device-2', 'Ben', 12);

/** One mission that stays open on two phones, and the office: who does what, and what gets lost, is drawn from the seed. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  const random = createRandom(seed);
  const { chance, next, pick } = random;
  const server = createMissionServer(buildMission({ approvals: [buildApproval()] }));
  const faults = new Set<string>();

  /** Who flies the mission, and since when. */
  const primary = { deviceId: '', since: 0 };
  const noteClaim = (deviceId: string, claimedAt: number) => {
    if (deviceId === primary.deviceId) return;
    if (claimedAt + CLAIM_TIME < primary.since && primary.since + WAY < Date.now())
      faults.add('primary role taken unasked');
    Object.assign(primary, { deviceId, since: Date.now() });
  };

  const takePhone = async ({ deviceId, owner, disk, start }: typeof ADAS) => {
    Object.assign(globalThis, { indexedDB: disk });
    const diary = createDiary();
    const phone = await start(random, {
      ...{ deviceId, owner, server, diary },
      onRestart: () => {
        crew.restart();
        phone.dispatch(selectMission(MISSION));
        phone.dispatch(retrySyncMission(MISSION));
      },
      onReply: ({ name }) => name.endsWith('deviceRole') && noteClaim(deviceId, crew.claimedAt),
    });
    const crew = createStepCrew(random, diary, owner, phone);
    phone.dispatch(updateMissions([server.fetch()], deviceId));
    phone.dispatch(selectMission(MISSION));
    return { phone, diary, crew };
  };
  const crews = [await takePhone(ADAS), await takePhone(BENS)];
  const settle = async () => {
    for (const { phone } of crews) await phone.settle();
  };
  const runOut = async () => {
    do await settle();
    while (crews[0]?.phone.goOn()); // they share the clock
  };

  const added: string[] = [];
  const actAsOffice = () => {
    const { status, sorties } = server.mission;
    // No phone can know of a flight that is added between its last look and its post.
    const isPosting = crews.some(
      ({ phone }) => phone.select(getMissionResultsSyncing) || phone.select(getCurrentMissionResult)?.syncing,
    );
    if (status === MissionStatus.READY_TO_FLY || isPosting) return server.edit({ name: `Survey ${next()}` });
    const notes = `office${added.length}`;
    added.push(notes);
    const number = Math.max(0, ...sorties.map((sortie) => sortie.number)) + 1;
    server.edit({ sorties: [...sorties, buildServerSortie({ id: 5000 + added.length, number, notes })] });
  };

  for (let i = 0; i < 300; i++) {
    const drawn = next();
    const { phone, crew } = pick(crews);
    const isLookingOn = phone.select(getCurrentMissionSubStep) === MissionSubStep.TAKEOVER_PRIMARY_ROLE;
    if (drawn < 0.25) {
      if (!isLookingOn || chance(0.2)) crew.act();
    } else if (drawn < 0.27) actAsOffice();
    else if (drawn < 0.29) phone.kill();
    else if (drawn < 0.32) phone.connect(!phone.network.isOnline);
    else if (drawn < 0.34) phone.dispatch(refreshMissionList());
    else if (drawn < 0.36) phone.dispatch(retrySyncMission(MISSION));
    else phone.goOn();
    await settle();
  }
  for (const { phone } of crews) phone.calmDown();
  await runOut();
  // Whoever has a flight in the air lands it. Who has lost the role and still holds work is asked to take the mission over.
  const isAtWork = (result: MissionResult | null) =>
    result && !result.forBackup && (result.dirty || result.sorties.some(isInTheAir));
  for (let round = 0; round < 3; round++)
    for (const { phone, crew } of crews) {
      phone.dispatch(retrySyncMission(MISSION));
      await runOut();
      for (let step = 0; step < 5 && isAtWork(phone.select(getCurrentMissionResult)); step++) {
        crew.act();
        await runOut();
      }
    }

  for (const { phone } of crews) {
    const { dirty, forBackup } = phone.select(getCurrentMissionResult) ?? {};
    if (dirty || forBackup) faults.add(forBackup ? 'backup without cause' : 'never finished');
  }
  const diaries = crews.map(({ diary }) => diary);
  return [...faults, ...judgeSharedMission(server, diaries, added)];
};

afterEach(() => {
  jest.useRealTimers();
});

test('whoever takes the mission over, each flight stands on the server once, as it was flown', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
