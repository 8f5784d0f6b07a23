// Two phones of one crew, the same mission open on both, and the office.

// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { IDBFactory } from 'fake-indexeddb';
import type { ServerDocumentation } from '@/features/documentation/types';
import { type DisplayableMission, MissionStatus, type Sortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import type * as answersModule from './answers';
import type { Difference, World } from './explore';
import type * as phoneModule from './phone';
import * as server from './server';

/** Each phone has its own copy of the app, its own storage and its own line to the server. */
const buy = (name: 'A' | 'B') => {
  let phone = {} as typeof phoneModule & typeof answersModule;
  const disk = new IDBFactory();
  process.env.EXPO_PUBLIC_BASE_URL = `http://${name.toLowerCase()}.phone`;
  Object.assign(globalThis, { indexedDB: disk });
  Object.assign(window, { device: undefined });
  jest.isolateModules(() => {
    jest.doMock('./server', () => server);
    jest.doMock('@/platform/browserMemory', () => ({ remembered: createMemory }));
    phone = { ...require('./phone'), ...require('./answers') };
  });
  return { ...phone, name, disk };
};
const createMemory = (_name: string, value: unknown) => ({
  get: () => value,
  set: (next: unknown) => {
    value = next;
  },
});

type Phone = ReturnType<typeof buy>;
const phones = [buy('A'), buy('B')] as const;

const HARBOUR_WORKS = 12;
const BEN = 8;
/** One without paperwork, and one with all of it. */
export const DAM_SURVEY = { id: 1001, name: /Dam survey/ };
export const BRIDGE_FORMS = { id: 1002, name: /Bridge forms/ };
let plan = DAM_SURVEY;

/** As the crew has flown it. */
type Flight = Partial<Pick<Sortie, 'pilotId' | 'craftId'>> & {
  start: number;
  /** As it was declared first. */
  end?: number;
  status: SortieStatus;
};
let flights: Flight[] = [];
/** What the office has changed in the record must not come back. */
let past: { start: number; field: string }[] = [];

/** What showed before the end. */
let problems: Difference[] = [];

const resultOn = (phone: Phone) => phone.state().MissionResultsReducer.missionResults.find(({ id }) => id === plan.id);
const flightOn = (phone: Phone) => resultOn(phone)?.sorties.at(-1);
const timeOf = (time: string | null | undefined) => Date.parse(time ?? '') || 0;
const isNear = (a: number, b: number) => Math.abs(a - b) < 1500;
const findFlight = (time: number) => flights.find(({ start }) => isNear(start, time));

const open = async (phone: Phone) => {
  const isOpen = () => phone.route() === 'missionDetail';
  for (let i = 0; i < 4 && !isOpen(); i++) {
    for (const name of ['OK', 'Back', 'Cancel']) if (phone.route() !== 'home') await phone.press(name);
    await phone.press('Missions', plan.name);
    await server.pass(1000);
  }
  return isOpen();
};

const START = 'Start Flight Timer';
const STOP = 'Slide to Stop Flight Timer';
const TAKEOVER = 'Slide to Takeover';
const SKIP = ['Timeline: Pre-Flight', 'Skip Flight', 'Yes'];
const FORWARD = [
  'Slide For Pre-Departure',
  'Launch On Site workflows',
  'Slide to Activate Mission',
  'Slide to Start Pre-Flight',
];
type Taps = string[];

/** By what a screen offers: what a person does there, and what now and then. */
const SCREENS: [offer: string, usual: Taps, rare?: Taps][] = [
  ['OK', ['OK']],
  [TAKEOVER, [TAKEOVER]],
  [STOP, [STOP], ['Timeline: In-Flight', 'Abort Flight', 'Yes']],
  [START, [START], SKIP],
  ['Select CraftRPA', ['Select CraftRPA', 'Alpha']],
  ['Select Battery SetBattery Set', ['Select Battery SetBattery Set', 'Reconcile later'], SKIP],
  ['Fly Again', ['Fly Again'], ['End All Flying', 'Yes']],
  ...FORWARD.map((name): [string, Taps] => [name, [name]]),
  ['Next step', ['Next step'], SKIP],
  ['Serviceable', ['Serviceable', 'Confirm']],
];
const PAPER = /^(All controls|Site check|Checklist|RPA check|Landing report|Debrief|(Site|RPA|Storage) photo)/;
let papers = 0;

/** Fills the forms and takes the photos of a page in turn. */
const doPaperwork = async (phone: Phone) => {
  papers += 1;
  if (!(await phone.pressOneOf(PAPER, papers))) return undefined;
  await ((await phone.fillForm(String(papers))) || phone.takePhoto());
  return 'paperwork';
};

const FORMS = [
  ['pre-departure', 902],
  ['pre-mission', 901],
  ['pre-mission', 904],
  ['post-mission', 906],
] as const;

/** Who has taken a mission over goes on with its forms where the other phone was. */
const checkForms = async (phone: Phone) => {
  await server.pass(5000);
  const { documentation } = await fetchRecord();
  for (const [step, id] of FORMS) {
    const held = phone.answersIn(resultOn(phone)?.formResponses, step, id, phone.getServerAnswers(plan.id));
    const sent = phone.answersIn(documentation.missionDocumentation.formResponses, step, id);
    if (sent.length && !held.length) problems.push({ field: 'form after the takeover', was: sent, is: held });
  }
};

/** Gives what the person has done on this phone; undefined where nothing is left to do. */
const goOnWith = async (phone: Phone, isRare = false) => {
  if (!(await open(phone)) || phone.sees('Mission Finished')) return undefined;
  const [offer, usual, rare = usual] = SCREENS.find(([name]) => phone.sees(name)) ?? [];
  const taps = isRare ? rare : usual;
  jest.setSystemTime(Date.now() + 70_000); // nobody does all of it in a second
  if (!taps) return doPaperwork(phone);
  const now = Date.now();
  const landing = offer === STOP && findFlight(timeOf(flightOn(phone)?.startTime));
  const isDone = await phone.press(...taps);
  const { startTime, pilotId, craftId } = flightOn(phone) ?? {};
  if (taps[0] === START && isNear(timeOf(startTime), now))
    flights.push({ start: now, status: SortieStatus.COMPLETED, pilotId, craftId });
  if (isDone && landing && !landing.end)
    Object.assign(landing, { end: now, status: taps === usual ? SortieStatus.COMPLETED : SortieStatus.ABORTED });
  await server.pass(1000);
  if (offer === TAKEOVER && phone.hasGoodLine()) await checkForms(phone);
  return `${taps.join(' ')}${isDone ? '' : ' (in vain)'}`;
};

const isUnsent = (phone: Phone) => {
  const result = resultOn(phone);
  return Boolean(result?.dirty || result?.sorties.some(({ dirty }) => dirty));
};

/** Lands what is in the air, ends the mission and delivers what is unsent. */
const finishOn = async (phone: Phone) => {
  await phone.connect(true);
  await phone.refresh();
  for (let taps = 0; taps < 40; taps++) {
    const isReviewed = phone.sees('Fly Again') && !phone.sees('OK');
    if (!(await goOnWith(phone, isReviewed))) break;
  }
  await server.pass(20_000);
  if (isUnsent(phone) || !phone.sees('Mission Finished'))
    problems.push({ field: 'dead end', was: phone.name, is: phone.names().join(' | ').slice(0, 500) });
};

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation };
const fetchRecord = (): Promise<Sent> => server.control('GET', `missions/${plan.id}`);

const shown = (time: number) => new Date(time).toISOString();

const audit = ({ mission }: Sent) => {
  const found = [...problems];
  const report = (field: string, was: unknown, is: unknown) => was !== is && found.push({ field, was, is });
  const reportTime = (field: string, isRight: boolean, was: number, is: string | null | undefined) =>
    isRight || report(field, shown(was), is);
  for (const flight of flights) {
    const own = mission.sorties.filter(({ startTime }) => findFlight(timeOf(startTime)) === flight);
    report(own.length ? 'doubled flight' : 'lost flight', 1, own.length);
    const [sortie] = own;
    if (!sortie) continue;
    report('status of a flight', flight.status, sortie.status);
    report('pilot', flight.pilotId, sortie.pilotId);
    report('RPA', flight.craftId, sortie.craftId);
    const { end } = flight;
    if (end) reportTime('landing', isNear(end, timeOf(sortie.endTime)), end, sortie.endTime);
    else report('flight that nobody could land', undefined, sortie.startTime);
  }
  for (const { status, startTime } of mission.sorties) {
    if (findFlight(timeOf(startTime))) continue;
    const nobodys = startTime ? 'flight that nobody flew' : 'prepared flight that nobody flew';
    const former = past.find(({ start }) => isNear(start, timeOf(startTime)));
    report(former?.field ?? nobodys, undefined, `${status} ${startTime}`);
  }
  report('status', MissionStatus.COMPLETED, mission.status);
  const { actualStartTime, actualEndTime } = mission;
  const first = Math.min(...flights.map(({ start }) => start));
  const last = Math.max(...flights.map(({ end = 0 }) => end));
  if (flights.length) reportTime('start', timeOf(actualStartTime) < first + 1500, first, actualStartTime);
  if (flights.length) reportTime('end', timeOf(actualEndTime) > last - 1500, last, actualEndTime);
  return found;
};

/** What the crew has used last. The other phone may have been left with an empty battery. */
let atHand: Phone = phones[0];

const actionsOn = (phone: Phone) => ({
  [`${phone.name} offline`]: () => phone.isConnected() && phone.connect(false),
  [`${phone.name} online`]: () => !phone.isConnected() && phone.connect(true),
  [`${phone.name} on a slow line`]: (variant: number) => phone.slowDown([0, 2000, 6000][variant % 3] ?? 0),
  [`${phone.name} hears no reply`]: () => phone.loseReply(),
  [`${phone.name} starts again`]: phone.restart,
  [`${phone.name} refreshes`]: phone.refresh,
});

const hasSentAll = () => phones.every((phone) => phone.hasGoodLine() && !isUnsent(phone));

/** In the record of a flight that has landed; what still waits on a phone would win. */
const correctFlight = async (variant: number) => {
  if (!hasSentAll()) return false;
  const { mission } = await fetchRecord();
  const landed = mission.sorties.filter(({ endTime }) => endTime);
  const corrected = landed[variant % landed.length];
  const flight = corrected && findFlight(timeOf(corrected.startTime));
  if (!flight) return false;
  past.push({ start: flight.start, field: 'flight as it was before the office corrected it' });
  Object.assign(flight, { start: flight.start - 20_000, pilotId: BEN });
  const change = { startTime: shown(flight.start), pilotId: BEN, modificationTime: shown(Date.now()) };
  const sorties = mission.sorties.map((sortie) => (sortie === corrected ? { ...sortie, ...change } : sortie));
  await server.control('PATCH', `missions/${plan.id}`, { set: { sorties } });
  return `flight ${corrected.number}`;
};

/** From a completed mission, long after its last post. */
const removeFlight = async (variant: number) => {
  const { mission } = await fetchRecord();
  if (!hasSentAll() || mission.status !== MissionStatus.COMPLETED || !mission.sorties.length) return false;
  jest.setSystemTime(Date.now() + 600_000);
  const removed = mission.sorties[variant % mission.sorties.length];
  const sorties = mission.sorties.filter((sortie) => sortie !== removed);
  const start = timeOf(removed?.startTime);
  past.push({ start, field: 'flight that the office removed' });
  flights = flights.filter((flight) => !isNear(flight.start, start));
  await server.control('PATCH', `missions/${plan.id}`, { set: { sorties } });
  return `flight ${removed?.number}`;
};

export const worldOf = (mission: typeof plan): World<Sent> => ({
  fields: {},
  actions: {
    ...actionsOn(phones[0]),
    ...actionsOn(phones[1]),
    'the office corrects a flight': correctFlight,
    'the office removes a flight': removeFlight,
    wait: () => server.pass(20_000),
  },
  goOn: async (variant) => {
    const phone = phones[variant % 2] as Phone;
    const done: string[] = [];
    for (let i = 0; i <= variant % 5; i++) {
      const taps = await goOnWith(phone, i === 0 && variant % 3 === 0);
      if (!taps) break;
      done.push(taps);
    }
    if (!done.length) return false;
    atHand = phone;
    return `${phone.name}: ${done.join(', ')}`;
  },
  // A lands the first flight and prepares the next, which B takes over and flies.
  road: [4, 16, 19, 5].map((variant) => ({ name: 'go on', variant })),
  begin: async () => {
    [plan, flights, past, problems, papers, atHand] = [mission, [], [], [], 0, phones[0]];
    await server.renew();
    for (const phone of phones) {
      Object.assign(globalThis, { indexedDB: phone.disk });
      await phone.pickUp(HARBOUR_WORKS);
    }
    for (const phone of phones) await open(phone);
  },
  finish: async () => {
    await finishOn(atHand);
    const other = phones.find((phone) => phone !== atHand) as Phone;
    // Its battery may be empty for good: what it has sent must stand without it.
    if (!isUnsent(other)) problems = audit(await fetchRecord());
    await other.connect(true);
    await other.refresh();
    await open(other);
    if (isUnsent(other) || other.sees(STOP)) await finishOn(other);
    await server.pass(10_000);
    return fetchRecord();
  },
  audit,
});
