import { IDBFactory } from 'fake-indexeddb';
import { refreshMissionList, retrySyncMission, selectMission, updateMissions } from '@/features/missions/actions/list';
import { hasTakenOff, isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { nowToTheSecond, sameInstant } from '@/features/missions/rules/instants';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { getCurrentMissionResult, getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { CoreRole } from '@/features/organisations/types';
import type { Person } from '@/features/planMission/types';
import { alerts } from '@/platform/alerts';
import { buildApproval, buildMission, buildPerson, minute } from '@/testing/builders';
import type { startCrewPhone } from '@/testing/replay/crewPhone';
import { createDiary } from '@/testing/replay/diary';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { createMissionServer } from '@/testing/replay/server';
import { judgeSharedMission } from '@/testing/replay/sharedMission';
import { createSharedOffice } from '@/testing/replay/sharedOffice';
import { createStepCrew } from '@/testing/replay/stepCrew';
import { MissionSubStep } from './types';

const MISSION = 1;
/** Milliseconds from a slide to its claim of the primary role: the phone looks at the mission first. */
const CLAIM_TIME = 25_000;

const ADA = buildPerson();
const BEN = buildPerson({ id: 12, firstName: 'Ben' });
const ROLE = { id: 1, name: 'Remote pilot in command', coreRole: CoreRole.PILOT_IN_COMMAND };

/** Each phone has its own disk, app and RPAs, since one RPA cannot take off twice within a minute. */
const buyPhone = (deviceId: string, firstPhotoId: number, rpas: number[]) => {
  const app = {} as { start: typeof startCrewPhone };
  jest.isolateModules(() => {
    app.start = require('@/testing/replay/crewPhone').startCrewPhone;
    jest.useFakeTimers({ now: Date.parse(minute(0)) }); // a position keeps the time at which it was found
    window.device.position.set({ latitude: -34, longitude: 151 });
    jest.useRealTimers();
  });
  return { ...app, deviceId, firstPhotoId, rpas, disk: new IDBFactory() };
};
const FIRST = buyPhone('device-1', 9000, [21, 22]);
const SECOND = buyPhone('device-2', 10_000, [23, 24]);

/** Both phones share the page's only `fetch`, which sends the files. The token says which phone asks. */
const shareFetch = (fetchOf: Map<string, typeof fetch>) => {
  globalThis.fetch = (address, request) => {
    const [, deviceId = ''] = new Headers(request?.headers).get('Authorization')?.split(' ') ?? [];
    return fetchOf.get(deviceId)?.(address, request) ?? Promise.reject(new TypeError(`Whose is ${address}?`));
  };
};

/** Plays one mission on two phones and in the office. The seed decides who does what, and what gets lost. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  const random = createRandom(seed);
  const { chance, pick } = random;
  const missionCrewDetails = [
    { role: ROLE, person: ADA },
    { role: { id: 2, name: 'Remote pilot', coreRole: null }, person: BEN },
  ];
  const server = createMissionServer(buildMission({ approvals: [buildApproval()], missionCrewDetails }));
  const faults = new Set<string>();

  /** The device with the primary role, and since when it has that role. */
  const primary = { deviceId: '', since: 0 };
  const noteClaim = (deviceId: string, claimedAt: number, seen: number) => {
    if (deviceId === primary.deviceId || hasMissionEnded(server.mission.status)) return;
    // Two claims may cross each other on the way.
    if (claimedAt + CLAIM_TIME < primary.since && primary.since < seen) faults.add('primary role taken unasked');
    Object.assign(primary, { deviceId, since: Date.now() });
  };

  const fetchOf = new Map<string, typeof fetch>();
  const takePhone = async ({ deviceId, firstPhotoId, rpas, disk, start }: typeof FIRST, owner: Person) => {
    Object.assign(globalThis, { indexedDB: disk });
    const diary = createDiary();
    const { phone, photos } = await start(random, {
      ...{ deviceId, owner, server, diary, firstPhotoId },
      onRestart: () => {
        crew.restart();
        phone.dispatch(selectMission(MISSION));
        phone.dispatch(retrySyncMission(MISSION));
        office.giveWay(device);
      },
      onArrival: ({ name }, seen) => {
        if (name.endsWith('deviceRole')) noteClaim(deviceId, crew.claimedAt, seen);
        else if (/PUT.*(flying|complete)$/.test(name)) office.receivePost(seen, device);
      },
    });
    fetchOf.set(deviceId, globalThis.fetch);
    const crew = createStepCrew(random, diary, { deviceId, owner, rpas }, phone);
    const held = () => phone.select(getCurrentMissionResult) ?? undefined;
    const device = {
      held,
      refresh: () => phone.dispatch(refreshMissionList()),
    };
    phone.dispatch(updateMissions([server.fetch()], deviceId));
    phone.dispatch(selectMission(MISSION));
    const act = () => {
      crew.act();
      office.giveWay(device);
    };
    return { phone, diary, photos, device, held, act };
  };
  // With every other seed the same person has both phones.
  const crews = [await takePhone(FIRST, ADA), await takePhone(SECOND, seed % 2 ? BEN : ADA)];
  shareFetch(fetchOf);
  const office = createSharedOffice(
    random,
    server,
    crews.map(({ device }) => device),
  );
  const settle = async () => {
    for (const { phone } of crews) await phone.settle();
  };
  const runOut = async () => {
    do await settle();
    while (crews[0]?.phone.goOn()); // they share the clock
  };

  for (let i = 0; i < 300; i++) {
    const drawn = random.next();
    const { phone, photos, held, act } = pick(crews);
    const isLookingOn = phone.select(getCurrentMissionSubStep) === MissionSubStep.TAKEOVER_PRIMARY_ROLE;
    // The app recognises its own end of the mission by the time, so nothing else may happen in the same second.
    const hasJustEnded = crews.some((crew) => sameInstant(crew.held()?.actualEndTime, nowToTheSecond()));
    // With every fourth seed the office ends the mission while the crews work on it.
    if (i === 200 && seed % 4 === 3) office.end(pick([MissionStatus.CANCELLED, MissionStatus.COMPLETED]));
    if (i > 200 && seed % 4 === 1) office.finalise();
    if (drawn < 0.25) {
      if ((!isLookingOn || chance(0.2)) && !hasJustEnded) act();
    } else if (drawn < 0.27) office.act();
    else if (drawn < 0.29) phone.kill();
    else if (drawn < 0.32) phone.connect(!phone.network.isOnline);
    else if (drawn < 0.34) phone.dispatch(refreshMissionList());
    else if (drawn < 0.36) phone.dispatch(retrySyncMission(MISSION));
    else if (drawn < 0.39) await photos.act({ id: MISSION, sorties: held()?.sorties.filter(hasTakenOff) ?? [] });
    else phone.goOn();
    await settle();
  }
  for (const { phone } of crews) phone.calmDown();
  await runOut();
  // Flights in the air are landed. A crew that has lost the role, but holds work, takes the mission over.
  const isAtWork = (result?: MissionResult) =>
    result && !result.forBackup && (result.dirty || result.sorties.some(isInTheAir));
  for (let round = 0; round < 3; round++)
    for (const { phone, held, act } of crews) {
      phone.dispatch(retrySyncMission(MISSION));
      await runOut();
      for (let step = 0; step < 5 && isAtWork(held()); step++) {
        act();
        await runOut();
      }
    }

  const holders = crews.map(({ diary, photos, held }) => ({ diary, photos, result: held() }));
  return [...faults, ...judgeSharedMission(server, holders, office)];
};

afterEach(() => {
  jest.useRealTimers();
});

test('whoever takes the mission over, the server gets each flight once, as it was flown', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
